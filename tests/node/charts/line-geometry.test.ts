/*
 * Checks where the points and ticks of a line chart lie in a box of 120 by 60, with y growing
 * downwards, and which path joins them. Categories can be month numbers, dates or plain names, and
 * points and ticks share one scale made from them. The helper layOut rounds positions to one
 * decimal and takes the points' own categories as ticks unless a test gives others.
 */
import { expect, test } from "vitest";
import { layOutLine } from "../../../src/charts/line-geometry";

const sizes = { width: 120, height: 60 };
const round = (value: number) => Math.round(10 * value) / 10;

function layOut(categories: unknown[], values: (number | null)[], ticks = categories, isMirrored = false) {
  const points = values.map((value, i) => ({ category: categories[i], value }));
  const line = layOutLine(points, ticks, { ...sizes, isMirrored });
  return {
    positions: line.positions.map((position) => position?.map(round)),
    ticks: line.ticks.map(({ x }) => round(x)),
  };
}

// Month numbers are evenly spaced, also where 1 follows 12. Days within a month keep their
// distance: 1, 2 and 5 March are 0, 1 and 4 days from the start, so the second lies at 120 / 4 =
// 30. Dates in three successive months are spaced by month, whatever their day.
test.each([
  ["months that run into the next year", [11, 12, 1, 2], [0, 40, 80, 120]],
  ["months written as texts", ["11", "12", "01", "02"], [0, 40, 80, 120]],
  ["two turns of the year", [12, 6, 12, 6, 12], [0, 30, 60, 90, 120]],
  ["the last days of months", ["2025-12-31", "2026-01-31", "2026-02-03"], [0, 60, 120]],
  ["days", ["2026-03-01", "2026-03-02", "2026-03-05"], [0, 30, 120]],
  ["names, which say nothing of time", ["Rent", "Food", "Fun"], [0, 60, 120]],
])("%s are in order, with distances that match their times", (_what, categories, xs) => {
  const { positions, ticks } = layOut(
    categories,
    categories.map(() => 5),
  );
  expect(positions.map((position) => position?.[0])).toEqual(xs);
  expect(ticks).toEqual(xs);
});

test("the axis may begin before the line and end after it", () => {
  // Five months on the axis are 120 / 4 = 30 apart, so a line that starts in the third one begins
  // at 60.
  const { positions, ticks } = layOut([1, 2], [10, 20], [11, 12, 1, 2, 3]);
  expect(positions).toEqual([
    [60, 60],
    [90, 0],
  ]);
  expect(ticks).toEqual([0, 30, 60, 90, 120]);
});

// Points are returned in the given order, but placed by time, so the newest is at 120 even if it
// comes first. When a month has several points, its tick stands at the first of them: 5 is at 80.
test.each([
  ["the newest month first", [3, 2, 1], [1, 2, 3], [120, 60, 0], [0, 60, 120]],
  [
    "several days a month",
    ["2026-01-01", "2026-01-30", "2026-02-28"],
    ["2026-01-30", "2026-02-28"],
    [0, 60, 120],
    [60, 120],
  ],
  ["several days of which only the month is known", [4, 4, 5, 5], [4, 5], [0, 40, 80, 120], [0, 80]],
])("a line that has %s agrees with its axis", (_what, categories, axis, xs, marks) => {
  const { positions, ticks } = layOut(
    categories,
    categories.map(() => 5),
    axis,
  );
  expect(positions.map((position) => position?.[0])).toEqual(xs);
  expect(ticks).toEqual(marks);
});

test("an axis of two years keeps its months apart, also if the line has only one", () => {
  const year = [1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12];
  // A set drops equal positions, so 24 means that no month of the second year lies on one of the
  // first.
  expect(new Set(layOut(year, year, [...year, ...year]).ticks).size).toBe(24);
});

test("in languages written from right to left the latest month is on the left", () => {
  // Only x is mirrored; the lowest value still has y = 60, the bottom.
  expect(layOut([11, 12, 1], [0, 30, 60], undefined, true).positions).toEqual([
    [120, 60],
    [60, 30],
    [0, 0],
  ]);
});

test("the line skips a month without a value, and that month's tick still reaches it", () => {
  const points = [0, null, 60].map((value, i) => ({ category: i + 1, value }));
  const { positions, ticks, line } = layOutLine(points, [1, 2, 3], { ...sizes, curve: "linear" });
  expect(positions[1]).toBeUndefined();
  expect(line).toBe("M0,60L120,0");
  // The line runs straight from y = 60 to y = 0, so halfway along, at x = 60, it is at 30.
  expect(ticks[1]).toEqual({ x: 60, top: 30 });
});

// The values 10, 20, 20 lie at y = 60, 0, 0. Unlike monotone, basis swings a little above the box
// between the equal values, as its control point at -9 shows.
test.each([
  ["linear", "M0,60L60,0L120,0"],
  // It stays at the height of two equal values.
  ["monotone", "M0,60C20,30,40,0,60,0C80,0,100,0,120,0"],
  ["basis", "M0,60C0,60,42,9,60,0C78,-9,120,0,120,0"],
])("the curve %s leads through all points", (curve, path) => {
  const points = [10, 20, 20].map((value, i) => ({ category: i + 1, value }));
  expect(layOutLine(points, [], { ...sizes, curve }).line).toBe(path);
});

// Equal values have no range to scale by, so they get a fixed place.
test.each([
  ["equal values lie at the bottom", [7, 7], [60, 60]],
  ["a single value too", [7], [60]],
  ["nothing is drawn without values", [null, null], [undefined, undefined]],
])("%s", (_what, values, ys) => {
  expect(layOut([1, 2], values).positions.map((position) => position?.[1])).toEqual(ys);
});
