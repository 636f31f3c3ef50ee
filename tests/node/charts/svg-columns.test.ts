/*
 * Checks the layout of a column chart in an SVG drawing, where y grows downwards. keepLatest comes
 * first and drops the oldest months that don't fit the width, along with their benchmarks.
 * layOutSvgColumns then places columns, amounts and lines, and makes the drawing taller for
 * negative amounts.
 */
import { expect, test } from "vitest";
import { keepLatest, layOutSvgColumns, type SvgColumnOptions } from "../../../src/charts/svg-columns";

const options: SvgColumnOptions = {
  svgWidth: 200,
  svgHeight: 150,
  maxBarHeight: 100,
  barTop: 20,
  labelTop: 10,
  nextLabelTop: 12,
  xAxisTop: 125,
  rectangles: { width: 10, space: 30 },
};

const months = (...values: (number | null)[]) => ({
  categories: values.map((_, i) => `month ${i}`),
  series: values.map((value) => ({ value })),
});

test("columns are on one line, with amounts above them, and the shortest can be seen", () => {
  const { months: drawn, height } = layOutSvgColumns(months(100, 1, 0, null), options);
  const columns = drawn.flatMap(({ columns }) => columns);
  // The column of 1 is lengthened to about 3, while 0 and null get no column.
  expect(columns.map(({ length }) => Math.round(length))).toEqual([100, 3, 0, 0]);
  // The common line is at barTop + maxBarHeight = 20 + 100 = 120.
  expect(columns.map(({ y, length }) => y + length)).toEqual([120, 120, 120, 120]);
  expect(columns.map(({ labelY }) => Math.round(labelY))).toEqual([10, 107, 110, 110]);
  // Each month takes 10 + 30 = 40, and the four are centred on 100, half the width.
  expect(drawn.map(({ middle }) => middle)).toEqual([40, 80, 120, 160]);
  expect(height).toBe(150);
});

test("negative columns go down from a line of their own, and the drawing is taller", () => {
  const { months: drawn, height, freeHeight } = layOutSvgColumns(months(50, -100), options);
  const [negative] = drawn[1]?.columns ?? [];
  expect(negative).toMatchObject({ y: 150, length: 100 });
  // Its amount is below it.
  expect(negative?.labelY).toBeGreaterThan(250);
  // There is no free space above the column of 50, which is 50 high.
  expect(freeHeight).toBe(50);
  // The column ends at 150 + 100 = 250. The height excludes the free space at the top, so the two
  // are added.
  expect(height + freeHeight).toBeGreaterThan(250);
});

test("the columns of two series are side by side, with both amounts above the taller one", () => {
  const series = [[{ value: 100 }], [{ value: 50 }]];
  const pair = { ...options, rectangles: { width: 10, paddingRight: 12, space: 30 } };
  const [month] = layOutSvgColumns({ categories: ["May"], series }, pair).months;
  const [income, spending] = month?.columns ?? [];
  // The first series stands to the right of the second, by paddingRight.
  expect(income?.x).toBe((spending?.x ?? 0) + 12);
  // The taller column begins at 20. One amount is 10 above it, the other nextLabelTop = 12 higher
  // still, at -2.
  expect([income?.labelY, spending?.labelY]).toEqual([-2, 10]);
});

// Five single columns of 40 fill the width of 200. A pair takes 2 × 10 + 30 = 50, so only four
// months fit.
test.each([
  ["single columns", months(1, 2, 3, 4, 5, 6, 7), ["month 2", "month 3", "month 4", "month 5", "month 6"]],
  [
    "pairs",
    { categories: [1, 2, 3, 4, 5], series: [months(1, 2, 3, 4, 5).series, months(1, 2, 3, 4, 5).series] },
    [2, 3, 4, 5],
  ],
])("if %s don't fit, the latest are kept", (_what, data, expected) => {
  expect(keepLatest(data, options).categories).toEqual(expected);
});

test("lines across the columns have only the shown months", () => {
  // The 9 belongs to the dropped month. The other benchmarks equal the amounts, so the line must
  // touch the top of each column, which it wouldn't if it were shifted by a month.
  const benchmarkLines = [{ benchmarks: [9, 1, 2, 3, 4, 5].map((value) => ({ value })) }];
  const shown = keepLatest({ ...months(0, 1, 2, 3, 4, 5), benchmarkLines }, options);
  const { months: drawn, lines } = layOutSvgColumns(shown, options);
  expect(lines).toEqual([drawn.map(({ columns }) => columns[0]?.y)]);
});
