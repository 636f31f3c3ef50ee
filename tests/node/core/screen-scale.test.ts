/*
 * Lengths grow in steps at widths of 347 and 396, so 100 becomes 108 and then 123; from 790 on,
 * block parts fall back to 108 while pinned blocks keep 123.
 */
import { expect, test } from "vitest";
import { scaleBlockPart, scalePinnedBlock } from "#core";

const widths = [346, 347, 395, 396, 789, 790];

test.each([
  ["parts of blocks", scaleBlockPart, [100, 108, 108, 123, 123, 108]],
  ["pinned blocks", scalePinnedBlock, [100, 108, 108, 123, 123, 123]],
])("%s grow with the width of the widgets", (_kind, grow, expected) => {
  expect(widths.map((width) => Math.round(grow(100, width)))).toEqual(expected);
});
