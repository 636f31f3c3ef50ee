import {
  animationTime,
  append,
  DotIndicator,
  type DotOptions,
  type ElementLike,
  elementOf,
  html,
  onArrowKeys,
  onSwipe,
  prepend,
  SlidingRow,
  type SwipeDirection,
  spokenText,
  texts,
} from "#core";

interface Move {
  /** The item to move to. */
  currentTarget?: Element;
  swipeDirection?: SwipeDirection;
}

interface CarouselOptions extends DotOptions {
  /** Widths in pixels, margins included, for hosts whose items are not as wide as our cards. */
  itemWidth?: number;
  selectedItemWidth?: number;
  isRtl?: boolean;
  /** The first item follows the last one, if there are enough items to fill the view. */
  infiniteCarousel?: boolean;
  numItemsDispaly?: number;
  showArrows?: boolean;
  /** How long a move takes, in milliseconds. */
  animateDuration?: number;
  /** False ignores taps, arrows and keys. */
  onClick?: boolean;
  /** False ignores swipes. */
  onSwipe?: boolean;
  beforeCarouselStart?(move: Move): void;
  /** Called after every move, also after a refused one. */
  afterCarouselEnd?(): void;
}

const focusable = '[tabindex="0"], a, button, input';
const previousButtons = ".pstory-carousel-arrow-prev, .quorv-acc-left-arrow";
const nextButtons = ".pstory-carousel-arrow-next, .quorv-acc-right-arrow";

/** An invisible button over the edge of the neighbouring item. It selects that item, also for screen readers. */
const neighbourButton = (className: "quorv-acc-left-arrow" | "quorv-acc-right-arrow", label: string) => html`
  <input type="button" class="pstory-acc-carousel-arrow ${className}" aria-label="${label}">`;

/** Updates the number of the item in view, if a carousel has numbers instead of dots. */
export function showNumber(carousel: Element, index: number) {
  const number = carousel.querySelector(".quorv-carousel-number-current");
  if (number) number.textContent = String(index + 1);
}

/**
 * Moves a strip of items so that the selected one is in the middle. Swipes, buttons, keys and taps on a neighbour
 * select another. While a move runs, only a swipe begins the next.
 */
export class CarouselEngine {
  private readonly elementWrapper: HTMLElement;
  private readonly viewport: HTMLElement;
  private readonly strip: HTMLElement;
  private readonly items: HTMLElement[];
  private readonly dots: DotIndicator;
  private readonly row: SlidingRow;
  /** A button that covers the selected item and clicks it. */
  private readonly overlay?: HTMLElement;
  private isMoving = false;

  constructor(
    wrapper: ElementLike,
    private readonly param: CarouselOptions = {},
  ) {
    const elementWrapper = elementOf(wrapper) ?? document.createElement("div");
    this.elementWrapper = elementWrapper;
    [this.viewport = elementWrapper] = this.find(".quorv-carousel-outer-wrapper");
    [this.strip = elementWrapper] = this.find(".quorv-carousel-inner-wrapper");
    this.items = this.find(".quorv-carousel-item");
    [this.overlay] = this.find(".pstory-acc-carousel-selected");
    if (this.overlay) this.viewport.append(this.overlay);
    const count = this.items.length;
    const selected = this.items.findIndex((item) => item.classList.contains("quorv-selected"));
    this.strip.setAttribute("num-original-cards", String(count));
    // The items of a host may have nothing to focus. Then the strip gets the focus and the arrow keys.
    this.strip.tabIndex = -1;
    this.strip.style.transitionDuration = "0s";
    this.row = new SlidingRow(this.strip, { count, index: Math.max(0, selected), isRtl: param.isRtl });
    this.dots = new DotIndicator(elementWrapper, this.items, param);

    prepend(this.viewport, neighbourButton("quorv-acc-left-arrow", texts.getText("accessibilityPrevTeaser")));
    append(this.viewport, neighbourButton("quorv-acc-right-arrow", texts.getText("accessibilityNextTeaser")));
    if (param.showArrows) {
      const hidden = "pstory-carousel-arrow-hidden";
      for (const arrow of this.find(`.${hidden}`)) arrow.classList.remove(hidden);
    }
    this.setNumItemsToDispaly(param.numItemsDispaly ?? 3);
    this.dots.setSelectedDot();
    this.setConfig(param.itemWidth, param.selectedItemWidth);
    this.bindEvents();
  }

  private find(selector: string) {
    return [...this.elementWrapper.querySelectorAll<HTMLElement>(selector)];
  }

  private bindEvents() {
    const { param } = this;
    if (param.onSwipe !== false) {
      onSwipe(
        this.viewport,
        (swipe) => {
          // The finger has ended the move before.
          this.isMoving = false;
          if (!this.isBlocked) this.onSwipe(swipe);
        },
        (distance) => this.row.drag(this.isBlocked ? 0 : distance),
      );
    }
    if (param.onClick === false) return;
    const bindStep = (selector: string, swipe: SwipeDirection) => {
      for (const button of this.find(selector)) button.addEventListener("click", () => this.onSwipe(swipe));
    };
    bindStep(previousButtons, param.isRtl ? "left" : "right");
    bindStep(nextButtons, param.isRtl ? "right" : "left");
    this.overlay?.addEventListener("click", () => {
      const item = this.items[this.row.index];
      (item?.querySelector<HTMLElement>(".quorv-teaser-template-inner") ?? item)?.click();
    });
    onArrowKeys(this.elementWrapper, (swipe) => this.onSwipe(swipe));
  }

  /** True while an element inside an item handles swipes itself. */
  private get isBlocked() {
    return this.elementWrapper.classList.contains("quorv-carousel-disable");
  }

  /** Moves one step in the direction of a swipe. The arrow keys use it too. */
  onSwipe(swipe: SwipeDirection) {
    if (this.isBlocked || this.isMoving) {
      this.param.afterCarouselEnd?.();
      return;
    }
    const item = this.items[this.row.indexAfterSwipe(swipe) ?? -1];
    if (item) this.startCarousel({ currentTarget: item, swipeDirection: swipe });
  }

  /** Moves to the target of a move. */
  startCarousel(move: Move) {
    const { param } = this;
    const index = this.items.indexOf(move.currentTarget as HTMLElement);
    if (index < 0) return;
    param.beforeCarouselStart?.(move);
    this.isMoving = true;
    const focused = document.activeElement;
    const duration = animationTime(param.animateDuration ?? 300);
    this.strip.style.transitionDuration = `${duration}ms`;
    this.row.moveTo(index);
    this.markSelected();
    // The next key must not reach an item that is no longer in the middle, or a removed button.
    if (this.strip.contains(focused) || focused?.classList.contains("quorv-hidden")) {
      const item = this.items[index];
      const first = item?.matches(focusable) ? item : item?.querySelector<HTMLElement>(focusable);
      (this.overlay ?? first ?? this.strip).focus({ preventScroll: true });
    }
    if (param.showIndexDots) this.dots.updateIndex(move);
    setTimeout(() => {
      this.isMoving = false;
      param.afterCarouselEnd?.();
    }, duration);
  }

  private markSelected() {
    const { items, overlay, row } = this;
    items.forEach((item, position) => {
      const isSelected = position === row.index;
      item.classList.toggle("quorv-selected", isSelected);
      // Keys and screen readers skip items that are out of view. Older web views support only the first attribute.
      item.ariaHidden = String(!isSelected || Boolean(overlay));
      item.inert = !isSelected;
    });
    const selected = items[row.index];
    if (overlay && selected) overlay.ariaLabel = selected.ariaLabel ?? spokenText(selected);
    showNumber(this.elementWrapper, row.index);
    const hide = (selector: string, isAtEnd: boolean) => {
      for (const button of this.find(selector)) button.classList.toggle("quorv-hidden", isAtEnd);
    };
    hide(previousButtons, row.indexAfter(-1) === undefined);
    hide(nextButtons, row.indexAfter(1) === undefined);
  }

  /** Sets how many items should be in view. With fewer items the row has a first and a last one. */
  setNumItemsToDispaly(count: number) {
    this.row.isEndless = Boolean(this.param.infiniteCarousel) && this.items.length >= count;
    this.markSelected();
  }

  /** Sets the widths of a host's items, in pixels. The default is the width of our cards. */
  setConfig(itemWidth?: number, selectedItemWidth?: number) {
    const setWidth = (name: string, width?: number) => {
      this.viewport.style.setProperty(name, width === undefined ? "" : `${width}px`);
    };
    setWidth("--quorv-step", itemWidth);
    setWidth("--quorv-selected-step", selectedItemWidth);
  }
}
