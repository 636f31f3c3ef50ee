import {
  append,
  DotIndicator,
  type FailureCallback,
  html,
  ignoreSecondTap,
  isOnDesktop,
  isOnPhone,
  markupTemplate,
  prepend,
  quorvane,
  type ReplyCallback,
  scrollByMouse,
  scrollSideways,
  settings,
  storySettings,
  texts,
} from "#core";
import { InsightList } from "../inbox/insight-list";
import type { TeaserConfig } from "../taps";
import { CarouselEngine, showNumber } from "./carousel-engine";

const readSettings = () => ({
  isRtl: storySettings.isRtl(),
  showIndexDots: true,
  /** With "numbers" the carousel shows the number of the card in view. Any other value is a style of dots. */
  paginationType: settings.read("paginationType"),
  paginationMidSign: "/",
  height: settings.read("height"),
});

const arrow = (className: "quorv-carousel-left-arrow" | "quorv-carousel-right-arrow", label: string) => html`
  <input type="button" class="quorv-carousel-arrow ${className}" aria-label="${label}">`;

/** More dots would not fit under the card on a small phone. */
const maxDots = 16;

/** The customer's most important insights in a row. On phones one is in view at a time; elsewhere the row scrolls. */
export class InsightCarousel extends InsightList {
  private readonly teaserConfig: ReturnType<typeof readSettings>;

  constructor(config: TeaserConfig) {
    super(config);
    this.teaserConfig = readSettings();
  }

  protected override renderFrame() {
    const { height } = this.teaserConfig;
    const shell = markupTemplate("tmpl-quorv-teaser-carousel")({
      prev: texts.getText("accessibilityPrevTeaser"),
      next: texts.getText("accessibilityNextTeaser"),
      directionClass: storySettings.direction,
    });
    const frame = append(this.element, shell);
    if (frame && height) frame.style.height = `${height}px`;
    return frame;
  }

  protected override requestInsights(onSuccess: ReplyCallback, onFailure: FailureCallback) {
    quorvane.getInsights(this.config.bankInfo, onSuccess, onFailure);
  }

  protected override arrangeCards() {
    const cards = [...this.list.children];
    for (const card of cards) {
      card.classList.add("quorv-carousel-item");
      card.setAttribute("pstory-id", card.id);
    }
    const first = this.findCard(this.config.insightId) ?? cards[0];
    first?.classList.add("quorv-selected");
    if (cards.length === 1 && isOnPhone()) cards[0]?.classList.add("quorv-single-carousel-item");
  }

  protected override afterRender() {
    const cards = [...this.list.children];
    if (cards.length === 0) {
      this.showError();
      return;
    }
    this.renderDots(cards.length);
    if (!isOnPhone()) this.followScrolling(cards);
    else if (cards.length > 1) new CarouselEngine(this.element, this.teaserConfig);
  }

  private renderDots(count: number) {
    const { teaserConfig } = this;
    const paginationType = count > maxDots ? "numbers" : teaserConfig.paginationType;
    const container = this.el.querySelector(".quorv-carousel-index-container");
    if (!container) return;
    container.className = `quorv-carousel-index-container quorv-${paginationType}`;
    const context = {
      insights: Array.from({ length: count }),
      teaserConfig,
      paginationNumbers: paginationType === "numbers",
    };
    append(container, markupTemplate("tmpl-quorv-teaser-carousel-navigation")(context));
  }

  /** The dots show how far the row is scrolled. */
  private followScrolling(cards: Element[]) {
    const { list, element } = this;
    scrollByMouse(list);
    if (isOnDesktop()) this.addArrows(cards);
    const dots = new DotIndicator(element, cards, this.teaserConfig);
    dots.setSelectedDot();
    const update = () => {
      const range = list.scrollWidth - list.clientWidth;
      // A row in which all cards fit can't be scrolled.
      const share = range > 0 ? Math.abs(list.scrollLeft) / range : 0;
      const index = Math.round(share * (cards.length - 1));
      dots.updateIndex({ currentTarget: cards[index] });
      showNumber(element, index);
    };
    list.addEventListener("scroll", update);
    // This also calls it at the start.
    new ResizeObserver(update).observe(list);
  }

  /**
   * A mouse wheel can't move the row, and it has no scroll bar, so arrows at its ends move it by one card. An arrow is
   * visible while there are more cards on its side, also after the window gets narrower or the host shows the row
   * later.
   */
  private addArrows([first, second]: Element[]) {
    const { list } = this;
    const wrapper = this.el.querySelector(".quorv-carousel-wrapper");
    if (!wrapper || !first) return;
    const { isRtl } = this.teaserConfig;
    const leftOf = (card: Element) => card.getBoundingClientRect().left;
    const move = (direction: 1 | -1) => () => {
      const step = second ? Math.abs(leftOf(second) - leftOf(first)) : first.clientWidth;
      scrollSideways(list, direction * step);
    };

    const [back, on] = [texts.getText("accessibilityPrevTeaser"), texts.getText("accessibilityNextTeaser")];
    const left = prepend(wrapper, arrow("quorv-carousel-left-arrow", isRtl ? on : back));
    const right = append(wrapper, arrow("quorv-carousel-right-arrow", isRtl ? back : on));
    const hide = (arrow: Element | null, isHidden: boolean) => {
      const wasHidden = arrow?.classList.contains("quorv-hidden");
      arrow?.classList.toggle("quorv-hidden", isHidden);
      // The next of several fast clicks would open the card behind the arrow.
      if (isHidden && !wasHidden) ignoreSecondTap();
    };
    const update = () => {
      const edge = Number.parseFloat(getComputedStyle(list).paddingInlineStart) || 0;
      const fromStart = Math.abs(list.scrollLeft);
      const toEnd = list.scrollWidth - list.clientWidth - fromStart;
      hide(left, (isRtl ? toEnd : fromStart) <= edge);
      hide(right, (isRtl ? fromStart : toEnd) <= edge);
    };
    left?.addEventListener("click", move(-1));
    right?.addEventListener("click", move(1));
    list.addEventListener("scroll", update);
    new ResizeObserver(update).observe(list);
    update();
  }
}
