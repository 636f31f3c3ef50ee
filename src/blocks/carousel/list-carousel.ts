import {
  addAltTextToElement,
  after,
  append,
  type Markup,
  markupTemplate,
  onSwipe,
  putFocusAttr,
  removeFocusAttr,
  SlidingRow,
  scaleBlockPart,
} from "#core";
import { dots } from "./templates";

/** How a row is drawn, and what moves it. Every key is off unless it is set. */
export interface CarouselConfig {
  /** The first item follows the last one. */
  endlessCarousel?: boolean;
  isSwipeable?: boolean;
  isDotsClickAble?: boolean;
  isItemsClickAble?: boolean;
  /** Dots under the row, one for each item. */
  showIndicator?: boolean;
  /** Removes the arrows, or makes them invisible. */
  hideButtons?: boolean;
  hiddenButtons?: boolean;
  showItemsEdges?: boolean;
  /** With both, several items are in view, and the current one is in the middle. */
  displayManyItems?: boolean;
  centerSelectedElement?: boolean;
  /** Which item is in view at first, from 1 on. */
  defaultItem?: number;
  /** The width of an item, and of the one in view, as a multiple of the font size; "4.5em" counts as 4.5. */
  itemSize?: string | number;
  selectedItemSize?: string | number;
  /** In pixels on a narrow phone. The sizes of icons and steps depend on it. */
  fontSize?: number;
  /** Marks the cards beside the one in view, so that style sheets can put them under it. */
  isStackedCardsCarousel?: boolean;
}

/** The texts of a carousel for screen readers. */
export interface CarouselLabels {
  /** Describes the row; read before its first item. */
  description: string;
  previous: string;
  next: string;
  /** The text of each item, in page order. */
  items: readonly string[];
}

export interface CarouselParams {
  count: number;
  /** List items of the class "quorv-item". */
  items: Markup;
  config?: CarouselConfig;
  labels?: CarouselLabels;
  /** The next item is on the left. */
  isRtl?: boolean;
  /** The last item is read first. */
  isReversed?: boolean;
  /** Aborted when the block that shows the row ends. */
  signal?: AbortSignal;
  onMoved?(index: number): void;
}

/** How long after a move the focus follows it, in milliseconds. */
const focusDelay = 500;

/** For rows of hosts, which stay until their page is closed. */
const neverAborted = new AbortController().signal;

/** A row with one current item, in view or in the middle. Swipes, arrows, dots and taps move to another. */
export class ListCarousel {
  private readonly config: CarouselConfig;
  private readonly frame: HTMLElement;
  private readonly strip: HTMLElement;
  private readonly arrows: HTMLElement[];
  private readonly items: HTMLElement[];
  private readonly dots: HTMLElement[];
  private readonly row: SlidingRow;

  constructor(
    private readonly host: HTMLElement,
    private readonly params: CarouselParams,
  ) {
    const { count, config = {}, isRtl } = params;
    this.config = config;
    this.frame = append(host, markupTemplate("tmpl-quorv-carousel")({})) as HTMLElement;
    this.strip = this.frame.querySelector(".quorv-carousel") as HTMLElement;
    this.arrows = [...this.frame.querySelectorAll<HTMLElement>(".quorv-btn")];
    append(this.strip, params.items);
    this.items = [...this.strip.children] as HTMLElement[];
    const indicator = config.showIndicator && count > 1 ? append(host, dots(count)) : null;
    this.dots = [...(indicator?.querySelectorAll<HTMLElement>(".quorv-dot-wrapper") ?? [])];
    const index = Math.max(0, Math.min(config.defaultItem || 1, count) - 1);
    this.row = new SlidingRow(this.strip, { count, index, isEndless: config.endlessCarousel, isRtl });
    this.applyConfig();
    this.nameParts();
    this.showPosition();
    if (count > 1) this.bindEvents();
  }

  get index() {
    return this.row.index;
  }

  /** The elements that the arrow keys move through: the back arrow, the item in view, the next arrow. */
  get stops() {
    const [back, on] = this.arrows;
    const stops = [
      this.row.indexAfter(-1) !== undefined && back,
      this.findSpokenPart(this.index),
      this.row.indexAfter(1) !== undefined && on,
    ];
    return stops.filter((stop) => stop instanceof HTMLElement);
  }

  /** The part of an item that takes the focus, and its name. */
  private findSpokenPart(index: number) {
    return this.items[index]?.querySelector<HTMLElement>(".quorv-accessibility-item");
  }

  private get showsSeveral() {
    return Boolean(this.config.displayManyItems && this.config.centerSelectedElement);
  }

  private applyConfig() {
    const { config, frame, strip, row } = this;
    frame.classList.toggle("showItemsEdges", Boolean(config.showItemsEdges));
    strip.classList.toggle("quorv-centered", this.showsSeveral);
    for (const { parentElement: container } of this.arrows) {
      container?.classList.toggle("hideButtons", config.hideButtons || row.count < 2);
      container?.classList.toggle("hiddenButtons", Boolean(config.hiddenButtons));
    }
    const setSize = (name: string, size?: string | number) => {
      if (size) strip.style.setProperty(name, `${Number.parseFloat(String(size))}em`);
    };
    setSize("--quorv-step", config.itemSize);
    setSize("--quorv-selected-step", config.selectedItemSize);
    if (!config.fontSize) return;
    const { width = 0 } = strip.closest("#quorv-responsive-container")?.getBoundingClientRect() ?? {};
    strip.style.fontSize = `${scaleBlockPart(config.fontSize, width)}px`;
  }

  private nameParts() {
    const { host, strip, arrows, items, params } = this;
    const { labels, isReversed } = params;
    strip.setAttribute("role", "none");
    if (!labels) return;
    addAltTextToElement(host, labels.description);
    const [left, right] = arrows;
    if (left) left.ariaLabel = isReversed ? labels.next : labels.previous;
    if (right) right.ariaLabel = isReversed ? labels.previous : labels.next;
    for (const i of items.keys()) this.findSpokenPart(i)?.setAttribute("aria-label", labels.items[i] ?? "");
  }

  private bindEvents() {
    const { config, row, arrows, frame } = this;
    for (const [i, arrow] of arrows.entries()) {
      arrow.addEventListener("click", () => this.moveTo(row.indexAfter(i === 0 ? -1 : 1)));
    }
    const bindTaps = (elements: readonly HTMLElement[]) => {
      for (const [i, element] of elements.entries()) element.addEventListener("click", () => this.moveTo(i));
    };
    if (config.isDotsClickAble) bindTaps(this.dots);
    if (config.isItemsClickAble) bindTaps(this.items);
    if (!config.isSwipeable) return;
    onSwipe(
      frame,
      (direction) => this.moveTo(row.indexAfterSwipe(direction)),
      (distance) => row.drag(distance),
    );
  }

  private moveTo(index: number | undefined) {
    const { row, items, host, params } = this;
    const previous = row.index;
    if (index === undefined || index === previous) return;
    const hadFocus = host.contains(document.activeElement);
    row.moveTo(index);
    this.showPosition();
    for (const [i, item] of items.entries()) {
      item.classList.toggle("quorv-animate-in", i === index);
      item.classList.toggle("quorv-animate-out", i === previous);
    }
    params.onMoved?.(index);
    if (hadFocus) after(focusDelay, params.signal ?? neverAborted, () => this.followWithFocus());
  }

  /**
   * The customer may have moved the focus meanwhile. If the arrow with the focus was hidden, the body of the page has
   * it now.
   */
  private followWithFocus() {
    const { activeElement } = document;
    if (activeElement !== document.body && !this.host.contains(activeElement)) return;
    this.findSpokenPart(this.index)?.focus({ preventScroll: true });
  }

  private showPosition() {
    const { config, row, strip, arrows, items, dots, host, params } = this;
    strip.setAttribute("data-quorv-item-viewed", String(row.index));
    for (const [i, arrow] of arrows.entries()) {
      const isUseful = row.indexAfter(i === 0 ? -1 : 1) !== undefined;
      arrow.classList.toggle("quorv-invisible", !isUseful);
      arrow.classList.toggle("quorv-visible", isUseful);
    }
    for (const [i, item] of items.entries()) {
      const isInView = i === row.index;
      const spoken = this.findSpokenPart(i);
      item.classList.toggle("quorv-selected", isInView);
      // Keys and screen readers skip items that are out of view.
      item.inert = !isInView && !this.showsSeveral;
      if (config.isStackedCardsCarousel) {
        item.classList.toggle("quorv-animate-prev", i === row.index - 1);
        item.classList.toggle("quorv-animate-next", i === row.index + 1);
      }
      if (!spoken) continue;
      if (isInView) putFocusAttr(spoken);
      else removeFocusAttr(spoken);
      spoken.setAttribute("role", isInView ? "text" : "none");
    }
    for (const [i, dot] of dots.entries()) {
      dot.firstElementChild?.classList.toggle("quorv-selected", i === row.index);
    }
    const about = host.querySelector(":scope > .quorv-accessibility-wrapper .quorv-accessibility-read");
    const first = params.isReversed ? row.count - 1 : 0;
    if (about) about.ariaHidden = String(row.index !== first);
  }
}
