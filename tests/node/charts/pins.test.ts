/*
 * Checks that bar lengths are in proportion to the largest absolute amount, with null counted as
 * 0.
 */
import { expect, test } from "vitest";
import { pinLengths } from "../../../src/charts/pins";

test.each([
  [
    [100, 50, 20],
    [91, 45.5, 18.2],
  ],
  [
    [-10, -100],
    [9.1, 91],
  ],
  [
    [0, null],
    [0, 0],
  ],
])("the largest of %j, whatever its sign, has the longest bar", (values, lengths) => {
  expect(pinLengths(values, 91)).toEqual(lengths);
});
