import type { SwipeDirection } from "#core";

/** Widths in pixels; those of items count with their margins. */
export interface StripWidths {
  viewport: number;
  item: number;
  /** The selected item may be wider than the others, or narrower. */
  selected: number;
}

/** The left offset of the strip that brings an item to the middle. Its neighbours peep in at the sides. */
export const leftOf = (index: number, { viewport, item, selected }: StripWidths, isRtl = false) =>
  ((viewport - selected) / 2 - item * index) * (isRtl ? -1 : 1);

/** The item that a swipe brings in: the strip follows the finger, whatever the direction of reading. */
export const indexAfter = (swipe: SwipeDirection, index: number, isRtl = false) =>
  index + ((swipe === "left") === isRtl ? -1 : 1);

/** The item at which a row stands that the customer has scrolled by this share of the whole way. */
export const indexAt = (share: number, count: number) => Math.round(share * (count - 1));
