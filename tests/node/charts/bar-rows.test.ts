/*
 * Checks how the amounts of two series are laid out as rows of bars, one row for each category.
 * The cases give layOutBarRows data nested by series or by month, with gaps, unusual names or no
 * names, and check which row and series each bar ends up in. The last test looks at lengths and
 * marks, which are fractions of the longest bar.
 */
import { expect, test } from "vitest";
import { storySettings } from "#core";
import { layOutBarRows } from "../../../src/charts/bar-rows";

const income = [
  { mode: "In", value: 100, indicator: 50 },
  { mode: "In", value: 200, indicator: 300 },
];
const spending = [
  { mode: "Out", value: 0 },
  { mode: "Out", value: -100 },
];

// The same four bars must give the same rows in each nesting, since the mode of a bar decides its
// series, not its place.
test.each([
  ["series by series", [income, spending]],
  ["series by series, spending first", [spending, income]],
  ["month by month", [0, 1].map((month) => [income[month], spending[month]])],
])("bars given %s belong to their series by name, the latest month on top", (_what, series) => {
  const { rows } = layOutBarRows({ categories: ["Apr", "May"], series, seriesLabels: ["In", "Out"] }, {});
  expect(rows.map(({ name, bars }) => [name, ...bars.map(({ mode, value }) => `${mode} ${value}`)])).toEqual([
    ["Apr", "In 100", "Out 0"],
    ["May", "In 200", "Out -100"],
  ]);
  // Rows are returned in the order of the categories, but the later month has the smaller middle
  // and so lies higher.
  expect(rows[1]?.middle).toBeLessThan(rows[0]?.middle ?? 0);
});

/**
 * Unlike mode, flow is also set for bars that have no name, so these texts show which series a bar
 * was given to.
 */
const amounts = (
  series: unknown[],
  seriesLabels: unknown[] = ["In", "Out"],
  categories = ["Apr", "May", "Jun"],
) =>
  layOutBarRows({ categories, series, seriesLabels }, {}).rows.map(({ bars }) =>
    bars.map(({ flow, value }) => `${flow} ${value}`),
  );
const bar = (mode: unknown, value: number, category?: unknown) => ({ mode, value, category });

// The categories 4 to 6 are the months April to June, which is how a gap inside a series is found.
// Without categories, the place in the outer list gives the month. "Inn" matches no label, so it
// takes the one that "Out" leaves free.
test.each([
  [
    "a month has no bar of one series",
    [[bar("Out", 1)], [bar("In", 2), bar("Out", 3)], [bar("In", 4), bar("Out", 5)]],
    [["Out 1"], ["In 2", "Out 3"], ["In 4", "Out 5"]],
  ],
  [
    "a series has no bar for one month",
    [
      [bar("In", 1, 4), bar("In", 2, 5), bar("In", 3, 6)],
      [bar("Out", 4, 4), bar("Out", 5, 6)],
    ],
    [["In 1", "Out 4"], ["In 2"], ["In 3", "Out 5"]],
  ],
  [
    "no series has all months",
    [
      [bar("In", 1, 4), bar("In", 2, 6)],
      [bar("Out", 3, 5), bar("Out", 4, 6)],
    ],
    [["In 1"], ["Out 3"], ["In 2", "Out 4"]],
  ],
  ["only the last month has bars", [[bar("In", 1, 6)], [bar("Out", 2, 6)]], [[], [], ["In 1", "Out 2"]]],
  [
    "names differ in case or are lists",
    [[bar("in", 1), bar(["out"], 2)], [bar(["IN"], 3), bar("OUT", 4)], [bar("in", 5)]],
    [["in 1", "out 2"], ["IN 3", "OUT 4"], ["in 5"]],
  ],
  [
    "one name is spelt in another way",
    [[bar("Out", 1)], [bar("Inn", 2), bar("Out", 3)], [bar("Inn", 4)]],
    [["Out 1"], ["In 2", "Out 3"], ["In 4"]],
  ],
])("bars stay with their month and series if %s", (_what, series, expected) => {
  expect(amounts(series)).toEqual(expected);
});

// A category may be a month number, a date or a name: 1 finds "Jan", and "2026-01-31" finds
// "January 2026". Other names match regardless of case.
test.each([
  [["Dec", "Jan"], 1],
  [["November 2025", "January 2026"], "2026-01-31"],
  [["דצמ׳", "ינו׳"], "01"],
  [["Income", "Groceries"], "groceries"],
])("on the axis %j a single bar of the category %j belongs to the last name", (categories, category) => {
  // Month names are read in this shared language. The last case leaves it at English for the tests
  // below.
  storySettings.configMap.lang = categories[0] === "דצמ׳" ? "he" : "en";
  expect(amounts([{ value: 5, category }], [""], categories)).toEqual([[], ["Out 5"]]);
});

// Neither "earnings" nor "costs" is a label, so the first bar of each month becomes In and the
// second Out.
test("bars whose series have other names, or none, are matched by position", () => {
  const months = [1, 2, 3].map((value) => [bar("earnings", value), bar("costs", 10 * value)]);
  const expected = [1, 2, 3].map((value) => [`In ${value}`, `Out ${10 * value}`]);
  expect(amounts(months, [["This year"], ["Last year"]])).toEqual(expected);
  expect(amounts(months.map((month) => month.map(({ value }) => ({ value }))))).toEqual(expected);
});

test("the longest bar fills the row, short bars can be seen, and the mark stays inside its bar", () => {
  const { rows } = layOutBarRows(
    { categories: ["Apr", "May"], series: [income, spending], seriesLabels: ["In", "Out"] },
    {},
  );
  // The longest bar is 200, so 100 has the length 0.5 and its mark of 50 lies at 0.25. The mark of
  // 300 is held at 1, the end of its bar.
  const bars = rows.flatMap(({ bars }) =>
    bars.map(({ length, sameDay }) => [length, sameDay].map((part) => +part.toFixed(3))),
  );
  expect(bars).toEqual([
    [0.5, 0.25],
    [0, 0],
    [1, 1],
    [0.5, 0],
  ]);
});
