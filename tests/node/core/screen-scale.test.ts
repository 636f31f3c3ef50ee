import { expect, test } from "vitest";
import {
  growBlockPart,
  growColumns,
  growMonthLine,
  growPinnedBlock,
  growTimeLine,
  screenRatios,
} from "#core";

const widths = [346, 347, 395, 396, 413, 414, 789, 790];

test.each([
  ["parts of blocks", growBlockPart, [100, 108, 108, 123, 123, 123, 123, 108]],
  ["pinned blocks", growPinnedBlock, [100, 108, 108, 123, 123, 123, 123, 123]],
  ["columns", growColumns, [100, 108, 108, 108, 108, 123, 123, 123]],
  ["time lines", growTimeLine, [100, 108, 108, 108, 108, 123, 123, 100]],
  [
    "month lines on phones",
    (size: number, width: number) => growMonthLine(size, width, "quorv-mobile", screenRatios),
    [100, 108, 108, 123, 123, 123, 123, 123],
  ],
  [
    "month lines on tablets",
    (size: number, width: number) => growMonthLine(size, width, "quorv-tablet", screenRatios),
    [100, 100, 100, 100, 100, 100, 100, 100],
  ],
])("%s grow at widths of their own", (_kind, grow, expected) => {
  expect(widths.map((width) => Math.round(grow(100, width, screenRatios)))).toEqual(expected);
});
