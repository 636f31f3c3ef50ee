import type { SwipeDirection } from "./swipe";

interface RowOptions {
  count: number;
  index?: number;
  /** After the last item comes the first, and before the first the last: the row runs back. */
  isEndless?: boolean;
  /** The next item is on the left, as in languages that are read from right to left. */
  runsLeft?: boolean;
}

/** Which item of a row is in view, and which one comes into view next. */
export class RowPosition {
  index: number;
  isEndless: boolean;
  readonly count: number;
  protected readonly runsLeft: boolean;

  constructor({ count, index = 0, isEndless = false, runsLeft = false }: RowOptions) {
    this.count = count;
    this.index = index;
    this.isEndless = isEndless;
    this.runsLeft = runsLeft;
  }

  /** The item so many steps further on, or nothing beyond the ends. */
  after(step: number) {
    const next = this.index + step;
    if (next >= 0 && next < this.count) return next;
    return this.isEndless && this.count > 1 ? (next + this.count) % this.count : undefined;
  }

  /** The item that a swipe brings in: the row follows the finger, whatever the direction of reading. */
  afterSwipe(direction: SwipeDirection) {
    return this.after((direction === "left") === this.runsLeft ? -1 : 1);
  }
}

/**
 * A row on the page. It knows which item is in view and how far a finger has drawn it; the style sheet computes the
 * positions from that. So nothing is measured, and the row is right before it is laid out and after the phone was turned.
 */
export class SlidingRow extends RowPosition {
  constructor(
    private readonly strip: HTMLElement,
    options: RowOptions,
  ) {
    super(options);
    this.moveTo(this.index);
  }

  moveTo(index: number) {
    this.index = index;
    this.strip.style.setProperty("--quorv-index", String(this.runsLeft ? -index : index));
  }

  /** Lets the row follow a finger at once. When the finger has gone, it slides back or on. */
  drag(way: number) {
    const { style } = this.strip;
    style.transition = way ? "none" : "";
    style.setProperty("--quorv-drag", way ? `${way}px` : "");
  }
}
