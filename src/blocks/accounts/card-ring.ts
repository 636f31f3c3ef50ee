import {
  animationTime,
  DotIndicator,
  type DotOptions,
  type ElementLike,
  elementOf,
  messenger,
  onArrowKeys,
  onSwipe,
  RowPosition,
  type SwipeDirection,
} from "#core";

interface Move {
  /** The card to move to. */
  currentTarget?: Element;
  swipeDirection?: SwipeDirection;
}

export interface CardRingOptions extends DotOptions {
  /** Width of a card in pixels, margins included, for hosts whose cards are not as wide as ours. */
  itemWidth?: number | null;
  /** The same for the selected card. */
  selectedItemWidth?: number | null;
  /** The next card is on the left. */
  isRtl?: boolean;
  /** How many cards should be in view. With fewer cards it is a row with a first and a last one. */
  numItemsDispaly?: number;
  /** False ignores taps and keys. */
  onClick?: boolean;
  /** False if the element around the ring handles the arrow keys. */
  hasKeys?: boolean;
  /** False ignores swipes. */
  onSwipe?: boolean;
  /** How long a move takes, in milliseconds. */
  animateDuration?: number;
  /** The names of the neighbours of the selected card. */
  text?: { next?: string; prev?: string };
  /** True if the focus must not move. */
  isDesktop?: boolean;
  /** Called before a move, with the card that comes to the middle. */
  beforeCarouselStart?(move: Move): void;
  afterCarouselEnd?(): void;
  /** Called at the end of a move, also after a refused one. */
  onAnimationEnd?(): void;
}

/**
 * Cards in a ring: the selected one is in the middle, and the others are to its left and right. While a move runs, no
 * other begins.
 */
export class CardRing {
  private readonly wrapper: HTMLElement;
  private readonly strip: HTMLElement;
  private readonly cards: HTMLElement[];
  private readonly dots: DotIndicator;
  private readonly position: RowPosition;
  private isMoving = false;

  constructor(
    container: ElementLike,
    private readonly options: CardRingOptions = {},
  ) {
    const wrapper = elementOf(container) ?? document.createElement("div");
    this.wrapper = wrapper;
    this.strip = wrapper.querySelector<HTMLElement>(".quorv-carousel-inner-wrapper") ?? wrapper;
    this.cards = [...this.strip.querySelectorAll<HTMLElement>(".quorv-carousel-item")];
    const count = this.cards.length;
    const selected = this.cards.findIndex((card) => card.classList.contains("quorv-selected"));
    this.position = new RowPosition({ count, index: Math.max(0, selected), isRtl: options.isRtl });
    this.strip.setAttribute("num-original-cards", String(count));
    this.strip.classList.add("quorv-card-ring");
    this.dots = new DotIndicator(wrapper, this.cards, options);
    this.setConfig(options.itemWidth, options.selectedItemWidth);
    this.setNumItemsToDispaly(options.numItemsDispaly ?? 3);
    this.dots.setSelectedDot();
    this.bindEvents();
  }

  get selected() {
    return this.cards[this.position.index];
  }

  /** Is there a card before or after the selected one? */
  hasNeighbour(step: number) {
    return this.position.indexAfter(step) !== undefined;
  }

  private bindEvents() {
    const { options, cards, wrapper } = this;
    if (options.onClick !== false) {
      for (const card of cards)
        card.addEventListener("click", () => this.startCarousel({ currentTarget: card }));
      if (options.hasKeys !== false) {
        // The cards themselves may not be focusable.
        this.strip.tabIndex = 0;
        onArrowKeys(wrapper, (direction) => this.onSwipe(direction));
      }
    }
    if (options.onSwipe !== false) onSwipe(wrapper, (direction) => this.onSwipe(direction));
  }

  /** Moves by one card in the direction of a swipe. */
  onSwipe(swipeDirection: SwipeDirection) {
    // Swipe libraries of hosts also report "up" and "down".
    if (swipeDirection !== "left" && swipeDirection !== "right") return;
    const next = this.position.indexAfterSwipe(swipeDirection);
    this.startCarousel({ currentTarget: this.cards[next ?? -1], swipeDirection });
  }

  moveBy(step: number) {
    this.startCarousel({ currentTarget: this.cards[this.position.indexAfter(step) ?? -1] });
  }

  /** Starts a move. If it is refused, `beforeCarouselStart` is not called and the dots don't change. */
  startCarousel(move: Move) {
    const { options, position, wrapper } = this;
    const index = this.cards.indexOf(move.currentTarget as HTMLElement);
    const isBlocked = this.isMoving || wrapper.classList.contains("quorv-carousel-disable");
    if (isBlocked || index < 0 || index === position.index) {
      options.onAnimationEnd?.();
      return;
    }
    const hadFocus = wrapper.parentElement?.contains(document.activeElement);
    this.isMoving = true;
    options.beforeCarouselStart?.(move);
    position.index = index;
    const duration = animationTime(options.animateDuration ?? 300);
    this.strip.style.setProperty("--quorv-time", `${duration}ms`);
    this.layOut();
    if (options.showIndexDots) this.dots.updateIndex(move);
    setTimeout(() => this.endMove(hadFocus), duration);
  }

  private endMove(hadFocus?: boolean) {
    const { options, wrapper } = this;
    this.isMoving = false;
    options.afterCarouselEnd?.();
    messenger.dispatch(messenger.MSG_RENDERED_STORY, { message: "finish story render" });
    const spokenCard = wrapper.querySelector<HTMLElement>(".pstory-account-button.quorv-selected");
    if (spokenCard && hadFocus && !options.isDesktop) {
      spokenCard.tabIndex = 0;
      spokenCard.focus({ preventScroll: true });
    }
    options.onAnimationEnd?.();
  }

  private layOut() {
    const { cards, position, options } = this;
    const { count, index, isEndless } = position;
    const before = Math.floor((count - 1) / 2);
    for (const [i, card] of cards.entries()) {
      const distance = i - index;
      const position = isEndless ? ((distance + before + count) % count) - before : distance;
      const present = Number(card.style.getPropertyValue("--quorv-position"));
      // A card that moves from one end to the other would cross all others, so it is not animated.
      card.style.transition = Math.abs(position - present) > count / 2 ? "none" : "";
      card.style.setProperty("--quorv-position", String(position));
      card.style.setProperty("--quorv-side", String(Math.sign(position)));
      card.classList.toggle("quorv-selected", position === 0);
      card.classList.toggle("quorv-prev", position === -1);
      card.classList.toggle("quorv-next", position === 1);
      // The block around the ring has its own buttons for screen readers.
      card.ariaHidden = "true";
      card.ariaLabel =
        (position === 1 && options.text?.next) || (position === -1 && options.text?.prev) || null;
    }
  }

  /** Sets the width of a host's cards, in pixels. */
  setConfig(itemWidth?: number | null, selectedItemWidth = itemWidth) {
    this.strip.style.setProperty("--quorv-step", itemWidth ? `${itemWidth}px` : "");
    const room = itemWidth && selectedItemWidth ? (selectedItemWidth - itemWidth) / 2 : 0;
    this.strip.style.setProperty("--quorv-room", `${room}px`);
  }

  setNumItemsToDispaly(count: number) {
    if (typeof count !== "number") return;
    this.position.isEndless = this.cards.length >= count;
    this.layOut();
  }
}
