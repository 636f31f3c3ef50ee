/*
 * Draws bar, pin and line charts from small tables and checks which month is chosen, what is read
 * aloud and what is reported. Each story has the chart and then a dialog that repeats the month,
 * so the text "Month 4" proves that a choice reached the story. The helper open chooses the class
 * that draws bar charts and lets a test replace single tables. The other helpers read the chart
 * that is on the page or tap on it.
 */
import { beforeEach, expect, onTestFinished, test } from "vitest";
import { browserDetector, chartHelperFactory } from "#core";
import type { BlockDefinition, DialogDefinition } from "#processing";
import { openStory } from "../open-story";
import { find, findAll, read } from "../read-page";
import { recordCalls } from "./record-calls";
import { skinWith } from "./skin-with";
import { spending, table } from "./spending-chart";

/**
 * The same chart with two bars for each month: mode says to which series a row belongs, and the
 * table modes lists the series.
 */
const flows = { ...spending, src: "flows", series: "mode", seriesNames: "modes" };

const data = {
  months: table("month amount", [3, 0], [4, 300.5], [5, 2400]),
  year: table("month amount", ...[8, 9, 10, 11, 12, 1, 2, 3].map((month) => [month, 100 * month])),
  flows: table("month mode amount", [4, "In", 900], [4, "Out", 700], [5, "In", 0], [5, "Out", 1600]),
  modes: table("mode", ["In"], ["Out"]),
};
const texts = {
  amount: "{{Amount amount}}",
  plain: "{{amount}}",
  exact: "{{amount}} $",
  next: "Month {{month}}",
};
const next: DialogDefinition = { id: "next", blocks: [{ type: "txt", txt: "next" }] };

/**
 * Tables in facts replace those of the same name in data. The skin is changed for bar charts only,
 * so other charts keep their usual class.
 */
const open = (block: BlockDefinition, blockClass = "SvgBarChartBlock", facts: object = {}) =>
  openStory([{ id: "chart", blocks: [block], next: { target: "next" } }, next], texts, {
    data: { ...data, ...facts },
    ...(block.type === "bar-chart" && { uxCtrl: skinWith("bar-chart", { blockClass, subType: "single" }) }),
  });

/**
 * The argument is a position in the chart, not the number of a month. An event is dispatched
 * because SVG elements have no click method.
 */
const tap = (month: number) =>
  findAll(".quorv-month, .quorv-bar-row")[month]?.dispatchEvent(new MouseEvent("click", { bubbles: true }));
const chosen = () => findAll(".quorv-drawing text.quorv-selected").map(read);
const spoken = () => find(".quorv-drawing title").textContent;
const buttons = () => findAll(".quorv-accessibility-chart-button");

beforeEach(() => {
  browserDetector.setDeviceType("quorv-mobile");
  // Vitest runs a returned function after each test, so the device type does not stay set for
  // other tests.
  return () => browserDetector.setDeviceType(null);
});

test("pins show as many of the latest months as fit, and no other can be chosen", () => {
  const { reports } = recordCalls();
  open({ ...spending, type: "pin-chart", src: "year", default: "3" });
  // Only six of the eight months fit, so August and September, the oldest, are left out. The
  // spoken text begins with the latest month instead.
  expect(findAll(".quorv-xAxis-label").map(read)).toEqual(["Oct", "Nov", "Dec", "Jan", "Feb", "Mar"]);
  expect(spoken()).toMatch(/^this is a pin graph. March, 300 dollars, February, 200 dollars, January, /);
  tap(0);
  expect([chosen(), reports]).toEqual([["$300", "Mar"], []]);
});

// In vertical bars the amount comes before the month in the drawing, in horizontal ones after it.
test.each([
  ["vertical", (amount: string, month: string) => [amount, month]],
  ["horizontal", (amount: string, month: string) => [month, amount]],
])("a tap on a month of %s bars chooses it, if anything was spent", (direction, inOrder) => {
  const { reports } = recordCalls();
  open({ ...spending, direction });
  expect([chosen(), spoken()]).toEqual([
    inOrder("$2,400", "May"),
    "this is a bar chart. May, 2,400 dollars, April, 301 dollars, March, 0 dollar",
  ]);
  // The first tap is on March, which has an amount of 0 and can't be chosen. The next one chooses
  // April, and repeating it must not send a second report.
  for (const month of [0, 1, 1]) tap(month);
  expect([chosen(), reports, read(find(".pstory-block-text"))]).toEqual([
    inOrder("$301", "Apr"),
    [["bar-chart", "4"]],
    "Month 4",
  ]);
});

test("if the story does not ask for a month, the latest one stays chosen", () => {
  // Without var there is no variable to take the choice, so the tap on April has no effect.
  const { var: _variable, default: _default, ...plain } = spending;
  open(plain);
  tap(1);
  expect(chosen()).toEqual(["$2,400", "May"]);
});

test("screen readers choose a month by its button, and continue with the next dialog", async () => {
  open(flows, "SvgBarChartBlockProduct");
  const labels = () => buttons().map(({ ariaLabel }) => ariaLabel);
  expect(labels()).toEqual([
    "May, in: 0 dollar, out: 1,600 dollars, 1 of 2, selected",
    "April, in: 900 dollars, out: 700 dollars, 2 of 2",
  ]);
  expect(buttons().map(({ id }) => id)).toEqual(
    ["May", "Apr"].map((month) => `accessibility-chart-button_${month}`),
  );
  buttons()[1]?.click();
  // With two series a chosen month has two selected amounts, but its name is there once.
  expect([chosen(), labels()[1]]).toEqual([["$900", "$700", "Apr"], expect.stringContaining("selected")]);
  await expect.poll(() => read(document.activeElement ?? document.body)).toBe("Month 4");
});

// The first case has a direction that does not exist, the second a table that is not in the data.
// The following dialog must appear all the same, without a choice.
test.each([{ direction: "upwards" }, { src: "none" }])(
  "a chart that can't be drawn with %o does not stop the story",
  (definition) => {
    open({ ...spending, ...definition });
    expect(read(find(".pstory-frame"))).toContain("Month");
  },
);

test("money in and out have different colours, in any spelling of their names", () => {
  const colors = (...names: string[]) => {
    const rows = names.map((name) => [5, name, 900]);
    const facts = {
      flows: table("month mode amount", ...rows),
      modes: table("mode", ...names.map((name) => [name])),
    };
    open({ ...flows, direction: "horizontal" }, undefined, facts);
    return findAll(".quorv-chart-rect").map((bar) => getComputedStyle(bar).fill);
  };
  const normal = colors("In", "Out");
  // Black is the fill of SVG shapes that get no colour. A set of three therefore means that the
  // two bars differ and that both were given a colour.
  expect(new Set([...normal, "rgb(0, 0, 0)"]).size).toBe(3);
  expect(colors("in", "out")).toEqual(normal);
});

test.each([
  [spending, ["0", "300.5", "2400"], 1],
  [flows, ["900", "700", "0", "1600"], 2],
])("horizontal bars have their amounts at their ends", (definition, amounts, perMonth) => {
  open({ ...definition, direction: "horizontal", label: "plain" });
  expect(findAll(".quorv-label").map(read)).toEqual(amounts);
  // An amount of 0 keeps its bar and label too. With one tick per month, that makes 3 bars for one
  // series and 4 for two series over two months.
  expect(findAll(".quorv-chart-rect")).toHaveLength(perMonth * findAll(".tick").length);
});

test("long amounts at the ends of bars are all in view on a narrow phone, in large text too", () => {
  document.documentElement.style.fontSize = "32px";
  onTestFinished(() => document.documentElement.removeAttribute("style"));
  const months = table("month amount", [4, 12_345.67], [5, 9_876.54]);
  const { element } = open({ ...spending, direction: "horizontal", label: "exact" }, undefined, { months });
  element.style.width = "320px";
  const edge = find(".pstory-bar-chart").getBoundingClientRect().right;
  const ends = findAll(".quorv-label").map((label) => label.getBoundingClientRect().right);
  // Counting the labels that end within the chart also fails if a label is missing, which a check
  // of each label found would not notice.
  expect(ends.filter((end) => end <= edge)).toHaveLength(2);
});

test.each([
  ["en", "100, 200"],
  ["he", "200, 100"],
])(
  "a chart helper of a host needs only the methods that draw, and in %s gets the months as %s",
  (lang, amounts) => {
    const uxCtrl = skinWith("bar-chart", { blockClass: "SvgBarChartBlock", subType: "single" });
    const registerUsual = uxCtrl.registerBlocks.bind(uxCtrl);
    let chooseApril = () => {};
    uxCtrl.registerBlocks = () => {
      // The usual registration runs first, so that it can't replace the helpers registered after
      // it.
      registerUsual();
      const helperClass = class {
        prepareChart({ series }: { series: { value: number }[] }, _options: object, choose: unknown) {
          // April is found by its amount because its position depends on the language: it is first
          // in English and second in Hebrew, where the series arrives reversed. Only a chart that
          // passes a function lets a month be chosen, and it is kept for the call after drawing.
          const april = series.findIndex(({ value }) => value === 100);
          if (typeof choose === "function") chooseApril = () => choose(series[april], april);
        }
        renderChart(element: Element, { series }: { series: { value: number }[] }) {
          element.textContent = series.map(({ value }) => value).join(", ");
        }
      };
      chartHelperFactory.registerChartHelper("verticalHelper", { helperClass });
      chartHelperFactory.registerChartHelper("lineChartHelper", { helperClass });
    };
    const line = { ...spending, type: "line-chart", categories: "months" };
    const months = table("month amount", [4, 100], [5, 200]);
    openStory([{ id: "chart", blocks: [spending, line], next: { target: "next" } }, next], texts, {
      data: { months },
      uxCtrl,
      lang,
    });
    expect(findAll(".pstory-bar-chart, .pstory-line-chart").map(read)).toEqual([amounts, amounts]);
    chooseApril();
    expect(read(find(".pstory-block-text"))).toBe("Month 4");
  },
);
