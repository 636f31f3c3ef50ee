import {
  append,
  contentSize,
  DotIndicator,
  type DotOptions,
  html,
  motionTime,
  onSwipe,
  prepend,
  type SwipeDirection,
  texts,
} from "#core";
import { indexAfter, leftOf, type StripWidths } from "./positions";

interface Move {
  /** The item to move to. */
  currentTarget?: Element;
  swipeDirection?: SwipeDirection;
}

interface CarouselOptions extends DotOptions {
  /** Widths in pixels, margins included. What is not given is measured. */
  itemWidth?: number;
  selectedItemWidth?: number;
  isRtl?: boolean;
  showArrows?: boolean;
  /** How long a move takes, in milliseconds. */
  animateDuration?: number;
  /** False leaves taps, arrows and keys alone. */
  onClick?: boolean;
  /** False leaves swipes alone. */
  onSwipe?: boolean;
  beforeCarouselStart?(move: Move): void;
  /** Called after every move, and when one was refused. */
  afterCarouselEnd?(): void;
}

const previousButtons = ".pstory-carousel-arrow-prev, .quorv-acc-left-arrow";
const nextButtons = ".pstory-carousel-arrow-next, .quorv-acc-right-arrow";

/** An unseen button over the neighbour that peeps in: a tap there moves to it, and screen readers find it. */
const neighbourButton = (side: "left" | "right", label: string) => html`
  <input type="button" class="pstory-acc-carousel-arrow quorv-acc-${side}-arrow" aria-label="${label}">`;

function outerWidth(element?: Element) {
  if (!element) return 0;
  const { marginLeft, marginRight } = getComputedStyle(element);
  return (
    element.getBoundingClientRect().width + Number.parseFloat(marginLeft) + Number.parseFloat(marginRight)
  );
}

/** Says which item is in view, where a carousel has numbers instead of dots. */
export function writeNumber(carousel: Element, index: number) {
  const number = carousel.querySelector(".quorv-carousel-number-current");
  if (number) number.textContent = String(index + 1);
}

/**
 * Moves a strip of items so that the selected one stands in the middle. Swipes, buttons, keys and taps on a neighbour
 * select another. While a move runs, no other begins.
 */
export class CarouselEngine {
  private readonly viewport: HTMLElement;
  private readonly strip: HTMLElement;
  private readonly items: HTMLElement[];
  private readonly dots: DotIndicator;
  private widths: StripWidths = { viewport: 0, item: 0, selected: 0 };
  private index: number;
  private isMoving = false;

  constructor(
    private readonly elementWrapper: HTMLElement,
    private readonly param: CarouselOptions = {},
  ) {
    [this.viewport = elementWrapper] = this.find(".quorv-carousel-outer-wrapper");
    [this.strip = elementWrapper] = this.find(".quorv-carousel-inner-wrapper");
    this.items = this.find(".quorv-carousel-item");
    const selected = this.items.findIndex((item) => item.classList.contains("quorv-selected"));
    this.index = Math.max(0, selected);
    this.strip.setAttribute("num-original-cards", String(this.items.length));
    this.dots = new DotIndicator(elementWrapper, this.items, param);

    prepend(this.viewport, neighbourButton("left", texts.getText("accessibilityPrevTeaser")));
    append(this.viewport, neighbourButton("right", texts.getText("accessibilityNextTeaser")));
    if (param.showArrows) {
      const hidden = "pstory-carousel-arrow-hidden";
      for (const arrow of this.find(`.${hidden}`)) arrow.classList.remove(hidden);
    }
    this.select(this.index);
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
      onSwipe(this.viewport, (swipe) => {
        if (!this.isHeld) this.onSwipe(swipe);
      });
    }
    if (param.onClick === false) return;
    const bindStep = (selector: string, swipe: SwipeDirection) => {
      for (const button of this.find(selector)) button.addEventListener("click", () => this.onSwipe(swipe));
    };
    bindStep(previousButtons, param.isRtl ? "left" : "right");
    bindStep(nextButtons, param.isRtl ? "right" : "left");
    this.strip.addEventListener("keydown", ({ key }) => {
      if (key === "ArrowLeft") this.onSwipe("left");
      if (key === "ArrowRight") this.onSwipe("right");
    });
  }

  /** Something in an item needs the finger for itself. */
  private get isHeld() {
    return this.elementWrapper.classList.contains("quorv-carousel-disable");
  }

  /** One step, as a finger would swipe it. The arrow keys are such fingers too. */
  onSwipe(swipe: SwipeDirection) {
    if (this.isHeld || this.isMoving) {
      this.param.afterCarouselEnd?.();
      return;
    }
    const item = this.items[indexAfter(swipe, this.index, this.param.isRtl)];
    if (item) this.startCarousel({ currentTarget: item, swipeDirection: swipe });
  }

  /** Moves to the item that a move names. */
  startCarousel(move: Move) {
    const { param } = this;
    const index = this.items.indexOf(move.currentTarget as HTMLElement);
    if (index < 0) return;
    param.beforeCarouselStart?.(move);
    this.isMoving = true;
    const focused = document.activeElement;
    this.select(index);
    // The next key must not go to an item that has left the middle, or to a button that is no longer there.
    if (this.strip.contains(focused) || focused?.classList.contains("quorv-hidden")) {
      const first = this.items[index]?.querySelector<HTMLElement>('[tabindex="0"], a, button, input');
      first?.focus({ preventScroll: true });
    }
    if (param.showIndexDots) this.dots.updateIndex(move);
    const duration = motionTime(param.animateDuration ?? 300);
    this.place(duration);
    setTimeout(() => {
      this.isMoving = false;
      param.afterCarouselEnd?.();
    }, duration);
  }

  private select(index: number) {
    this.index = index;
    this.items.forEach((item, position) => {
      const isSelected = position === index;
      item.classList.toggle("quorv-selected", isSelected);
      // Neither keys nor screen readers get lost in what is out of view. Older web views only know the first.
      item.ariaHidden = String(!isSelected);
      item.inert = !isSelected;
    });
    writeNumber(this.elementWrapper, index);
    const hide = (selector: string, isAtEnd: boolean) => {
      for (const button of this.find(selector)) button.classList.toggle("quorv-hidden", isAtEnd);
    };
    hide(previousButtons, index === 0);
    hide(nextButtons, index === this.items.length - 1);
  }

  /** Puts the strip in its place at once, with widths that are given or measured anew. */
  setConfig(itemWidth?: number, selectedItemWidth?: number) {
    const selected = this.items[this.index];
    this.widths = {
      viewport: contentSize(this.viewport).width,
      item: itemWidth ?? outerWidth(this.items.find((item) => item !== selected)),
      selected: selectedItemWidth ?? outerWidth(selected),
    };
    const edge = (this.widths.viewport - this.widths.selected) / 2;
    for (const button of this.find(".pstory-acc-carousel-arrow")) button.style.width = `${edge}px`;
    this.place(0);
  }

  private place(duration: number) {
    this.strip.style.transitionDuration = `${duration}ms`;
    this.strip.style.left = `${leftOf(this.index, this.widths, this.param.isRtl)}px`;
  }
}
