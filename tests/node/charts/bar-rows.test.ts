import { expect, test } from "vitest";
import { layOutBarRows } from "../../../src/charts/bar-rows";

const income = [
  { mode: "In", value: 100, indicator: 50 },
  { mode: "In", value: 200, indicator: 300 },
];
const spending = [
  { mode: "Out", value: 0 },
  { mode: "Out", value: -100 },
];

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
  expect(rows[1]?.middle).toBeLessThan(rows[0]?.middle ?? 0);
});

test("the longest bar leaves some room, short bars can be seen, and the mark stays inside its bar", () => {
  const { rows } = layOutBarRows(
    { categories: ["Apr", "May"], series: [income, spending], seriesLabels: ["In", "Out"] },
    {},
  );
  const bars = rows.flatMap(({ bars }) =>
    bars.map(({ length, sameDay }) => [length, sameDay].map((part) => +part.toFixed(3))),
  );
  expect(bars).toEqual([
    [0.366, 0.183],
    [0, 0],
    [0.666, 0.666],
    [0.366, 0],
  ]);
});
