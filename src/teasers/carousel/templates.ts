import { html, type Markup, type Template } from "#core";

interface Shell {
  /** The texts of the buttons for screen readers. */
  prev?: string;
  next?: string;
  /** The text of the button over the card in the middle, in the shell that has one. */
  selected?: string;
  directionClass?: string;
  /** The insights of a host. The first one labels the dots. */
  insights?: readonly { id?: string | number }[];
}

const arrow = (
  className: "pstory-carousel-arrow-prev" | "pstory-carousel-arrow-next",
  label?: string,
  state = "",
) => html`
  <input type="button" class="pstory-carousel-arrow ${className}${state}" aria-label="${label}" tabindex="-1">`;

const cards = html`
  <div class="quorv-carousel-outer-wrapper">
    <div class="quorv-multi-teaser-template quorv-carousel-inner-wrapper"></div>
  </div>`;

const dots = ({ insights }: Shell) => html`
  <div class="quorv-carousel-index-wrapper" aria-labelledby="quorv-accessibility-read-${insights?.[0]?.id}">
    <div class="quorv-carousel-index-container"></div>
  </div>`;

/** The arrows are hidden unless the options of a carousel show them. */
const hidden = " pstory-carousel-arrow-hidden";

const shell = (texts: Shell) => html`
  <div class="quorv-multi-teaser-wrapper quorv-direction-${texts.directionClass}">
    <div class="quorv-carousel-animate quorv-carousel-wrapper">${cards}</div>
    <div class="quorv-teaser-navigation" aria-hidden="true">
      ${arrow("pstory-carousel-arrow-prev", texts.prev, hidden)}${dots(texts)}${arrow("pstory-carousel-arrow-next", texts.next, hidden)}
    </div>
  </div>`;

/** For hosts that show a carousel with arrows and one button over the card in the middle. */
const shellWithArrows = (texts: Shell) => html`
  <div class="quorv-multi-teaser-wrapper">
    <div class="quorv-carousel-animate quorv-carousel-wrapper">
      ${cards}
      <div class="quorv-teaser-navigation">
        ${arrow("pstory-carousel-arrow-prev", texts.prev)}
        <input type="button" class="pstory-acc-carousel-selected" aria-label="${texts.selected}">
        ${dots(texts)}${arrow("pstory-carousel-arrow-next", texts.next)}
      </div>
    </div>
  </div>`;

interface Pagination {
  /** Only their number is used. */
  insights?: readonly unknown[];
  teaserConfig?: { paginationMidSign?: string };
  paginationNumbers?: boolean;
}

const dot = (content: Markup) => html`<div class="quorv-carousel-index-dot">${content}</div>`;

function pagination({ insights = [], teaserConfig, paginationNumbers }: Pagination) {
  if (!paginationNumbers)
    return html`${insights.map(() => dot(html`<div class="quorv-carousel-pagination"></div>`))}`;
  return dot(html`
    <span class="quorv-carousel-number-current">1</span>
    <span class="quorv-carousel-number-middle">${teaserConfig?.paginationMidSign}</span>
    <span class="quorv-carousel-number-all">${insights.length}</span>`);
}

export const carouselTemplates: Record<string, Template> = {
  "tmpl-quorv-teaser-carousel": shell,
  "tmpl-quorv-teaser-carousel-desktop": shellWithArrows,
  "tmpl-quorv-teaser-carousel-navigation": pagination,
};
