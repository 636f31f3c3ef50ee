import { html, type Markup, type Template } from "#core";

interface Shell {
  /** How the buttons are read aloud. */
  prev?: string;
  next?: string;
  directionClass?: string;
  /** A host that has them already lets the dots be labelled by the first. */
  insights?: readonly { id?: string | number }[];
}

/** Nobody sees the arrows until a carousel is told to show them. */
const arrow = (side: "prev" | "next", label?: string) => html`
  <input type="button" class="pstory-carousel-arrow pstory-carousel-arrow-${side} pstory-carousel-arrow-hidden" aria-label="${label}" tabindex="-1">`;

const shell = ({ prev, next, directionClass, insights }: Shell) => html`
  <div class="quorv-multi-teaser-wrapper quorv-direction-${directionClass}">
    <div class="quorv-carousel-animate quorv-carousel-wrapper">
      <div class="quorv-carousel-outer-wrapper">
        <div class="quorv-multi-teaser-template quorv-carousel-inner-wrapper"></div>
      </div>
    </div>
    <div class="quorv-teaser-navigation" aria-hidden="true">
      ${arrow("prev", prev)}
      <div class="quorv-carousel-index-wrapper" aria-labelledby="quorv-accessibility-read-${insights?.[0]?.id}">
        <div class="quorv-carousel-index-container"></div>
      </div>
      ${arrow("next", next)}
    </div>
  </div>`;

interface Pagination {
  /** Only their number counts. */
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
  "tmpl-quorv-teaser-carousel-navigation": pagination,
};
