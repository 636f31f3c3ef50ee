/*
 * Checks the heights and tops of columns that stand on or hang from a zero line, and the marks
 * inside them. The helper layOut splits the result into lists of heights and tops, with tops
 * counted downwards from the upper edge. Further points, such as a budget, share the scale of the
 * columns.
 */
import { expect, test } from "vitest";
import { layOutColumns } from "../../../src/charts/column-geometry";

/** Columns with a total height of 40 px, each at least 2 px high */
function layOut(amounts: (number | null)[], points?: number[]) {
  const values = amounts.map((value) => ({ value }));
  const { columns, ...chart } = layOutColumns(values, { total: 38, min: 2 }, points);
  return { heights: columns.map(({ height }) => height), tops: columns.map(({ top }) => top), ...chart };
}

// In the case of -1 and 39 the amounts span 40, so one unit is 1 px. The column of -1 is raised to
// 2 px, which makes the chart 39 + 2 = 41 px high.
test.each([
  ["end on one line", [10, 20, 40], { heights: [10, 20, 40], tops: [30, 20, 0], height: 40 }],
  ["hang from the line below zero", [30, -10], { heights: [30, 10], tops: [0, 30], height: 40 }],
  ["hang from the upper edge when all are below zero", [-10, -100], { heights: [4, 40], tops: [0, 0] }],
  ["are never lower than the least height", [-1, 0, null, 39], { heights: [2, 2, 2, 39], height: 41 }],
  ["have the least height when there is nothing to compare", [0, 0], { heights: [2, 2], tops: [0, 0] }],
  ["need no values", [], { heights: [], height: 0 }],
])("columns %s", (_what, amounts, expected) => {
  expect(layOut(amounts)).toMatchObject(expected);
});

test("columns below the line are as high as those above it", () => {
  expect(layOut([-10, -5, 0, -40]).heights).toEqual([10, 5, 2, 40]);
  expect(layOut([10, 5, 0, 40]).heights).toEqual([10, 5, 2, 40]);
});

test("a budget above all columns makes the scale larger", () => {
  // The scale now spans -10 to 30, which puts the zero line at 30 px. The column of 20 therefore
  // starts at 10 px, and the budget of 30 lies at 0.
  const expected = { heights: [20, 10], tops: [10, 30], points: [0, 30], height: 40 };
  expect(layOut([20, -10], [30, 0])).toEqual(expected);
});

// A column of 100 is 40 px high, so a mark of 50 is at 20 px. A mark of 0 keeps the least height
// of 2 px, and one of 120 stops at 40 px. isAtEnd is true at both ends, isFull only at the far
// one.
test.each([
  [100, 50, { height: 20, isFull: false, isAtEnd: false }],
  [100, 0, { height: 2, isFull: false, isAtEnd: true }],
  [100, 120, { height: 40, isFull: true, isAtEnd: true }],
  [-100, -50, { height: 20, isFull: false, isAtEnd: false }],
  [-100, -100, { height: 40, isFull: true, isAtEnd: true }],
])(
  "in a column of %d the mark of %d is at the height of its amount, at most at the end of the column",
  (value, mark, expected) => {
    const { columns } = layOutColumns([{ value, indicator: mark }], { total: 38, min: 2 });
    expect(columns[0]?.indicator).toEqual(expected);
  },
);
