/*
 * Checks which index a swipe leads to in plain, right-to-left and endless rows. Each expected pair
 * belongs to one start index and holds the index after a swipe to the left and to the right,
 * undefined where the row ends.
 */
import { expect, test } from "vitest";
import { RowPosition } from "#core";

test.each([
  [
    "a row with ends",
    {},
    [
      [1, undefined],
      [2, 0],
      [undefined, 1],
    ],
  ],
  [
    "a right-to-left row",
    { isRtl: true },
    [
      [undefined, 1],
      [0, 2],
      [1, undefined],
    ],
  ],
  [
    "an endless row",
    { isEndless: true },
    [
      [1, 2],
      [2, 0],
      [0, 1],
    ],
  ],
  ["one item, also endless", { isEndless: true, count: 1 }, [[undefined, undefined]]],
])("swipes to the left and to the right in %s", (_row, options, expected) => {
  const reached = expected.map((_, index) => {
    // The options come last, so a count of 1 replaces the 3.
    const row = new RowPosition({ count: 3, index, ...options });
    return [row.indexAfterSwipe("left"), row.indexAfterSwipe("right")];
  });
  expect(reached).toEqual(expected);
});
