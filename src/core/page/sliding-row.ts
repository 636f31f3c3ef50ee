import type { SwipeDirection } from "./swipe";

interface RowOptions {
  count: number;
  index?: number;
  /** The first item follows the last one, in both directions. */
  isEndless?: boolean;
  /** The next item is on the left, as in right-to-left languages. */
  isRtl?: boolean;
}

/** Knows which item of a row is in view, and which one comes next. */
export class RowPosition {
  index: number;
  isEndless: boolean;
  readonly count: number;
  protected readonly isRtl: boolean;

  constructor({ count, index = 0, isEndless = false, isRtl = false }: RowOptions) {
    this.count = count;
    this.index = index;
    this.isEndless = isEndless;
    this.isRtl = isRtl;
  }

  /** The index of the item this many steps on, or nothing beyond the ends. */
  indexAfter(step: number) {
    const next = this.index + step;
    if (next >= 0 && next < this.count) return next;
    return this.isEndless && this.count > 1 ? (next + this.count) % this.count : undefined;
  }

  /**
   * The index of the item that a swipe brings into view. The row follows the finger, also in right-to-left languages.
   */
  indexAfterSwipe(direction: SwipeDirection) {
    return this.indexAfter((direction === "left") === this.isRtl ? -1 : 1);
  }
}

/**
 * A row of items that slides sideways. This class sets the index and the distance of a drag, and the style sheet
 * computes the position from them. So nothing is measured, and the position is right before the first layout and after
 * the phone was rotated.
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
    this.strip.style.setProperty("--quorv-index", String(this.isRtl ? -index : index));
  }

  /** Moves the row with the finger, by a distance in pixels. 0 lets it slide to the item in view. */
  drag(distance: number) {
    const { style } = this.strip;
    style.transition = distance ? "none" : "";
    style.setProperty("--quorv-drag", distance ? `${distance}px` : "");
  }
}
