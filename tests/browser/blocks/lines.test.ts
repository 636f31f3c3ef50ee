/*
 * Covers the line chart from its data to the drawing: which month is marked, how the settings are
 * layered, where labels and amounts stand, and what is read aloud. A common definition and table
 * are used by nearly all tests, which change single properties, the data or the language. Project
 * settings go in before the story opens, because they are read while it is drawn, and are cleared
 * after each test. Positions are measured in the browser with a tolerance, as text has a different
 * width on each system.
 */
import { afterEach, expect, onTestFinished, test } from "vitest";
import { chartHelperFactory, type PlainMap, settings } from "#core";
import type { BlockDefinition } from "#processing";
import type { StoryConfig } from "#story";
import { openStory } from "../open-story";
import { find, findAll, read } from "../read-page";
import { skinWith } from "./skin-with";

/**
 * The months run across the turn of the year, so sorting them by number would put January first
 * and fail the tests. Amounts with fractions show the rounding: 10.4 is written as $10 and 20.5 as
 * $21.
 */
const balance = {
  type: "PTable",
  cols: ["month", "amount"],
  rows: [
    [11, 10.4],
    [12, 20.5],
    [1, 30],
  ],
};

const line: BlockDefinition = {
  type: "line-chart",
  src: "balance",
  categories: "balance",
  x: "utils.monthName(month, true)",
  y: "amount",
  label: "amount",
  label2: "month",
};

const texts = { amount: "{{Amount amount}}", month: "{{utils.monthName(month)}}" };

/**
 * The configuration comes last, so a test that passes its own data replaces the balance.
 */
const open = (definition: Partial<BlockDefinition> = {}, config: Partial<StoryConfig> = {}) =>
  openStory([{ id: "line", blocks: [{ ...line, ...definition }] }], texts, { data: { balance }, ...config });

afterEach(() => settings.setConfig({ lineChartConfigs: undefined }));

const marked = () => find(".quorv-highlighted-text").textContent;
const tooltip = () => [".quorv-line-chart-amount", ".quorv-line-chart-month"].map((part) => read(find(part)));
/**
 * The title of the drawing holds the text for screen readers.
 */
const spoken = () => find(".quorv-drawing title").textContent;

test.each([
  [
    {},
    "Jan",
    ["$30", "January"],
    "highlighted dot, January, 30 dollars, December, 21 dollars, November, 10 dollars",
  ],
  [
    { highlightedCategory: "'12'" },
    "Dec",
    ["$21", "December"],
    "highlighted dot, December, 21 dollars, January, 30 dollars, November, 10 dollars, highlighted dot, December, 21 dollars",
  ],
])(
  "with %o the month %s is marked, shown above the line and read first",
  (definition, month, named, words) => {
    open(definition);
    // Without a highlighted category the last row is marked, here January.
    expect([marked(), tooltip()]).toEqual([month, named]);
    expect(findAll(".quorv-dot")).toHaveLength(1);
    expect(spoken()).toBe(`this is a line chart. ${words}`);
  },
);

test("options of the project override those of the version, and these override the skin's", () => {
  settings.setConfig({
    lineChartConfigs: { skinCtrlConfig: { svgHeight: 250 }, areaConfig: { area_display: null } },
  });
  open({}, { uxCtrl: skinWith("line-chart", { version: "LC-2" }) });
  // The height in the viewBox is the 250 that the project sets, although the skin chose a version
  // with options of its own.
  expect(find(".quorv-drawing").getAttribute("viewBox")).toBe("0 0 290 250");
  expect([findAll("image.quorv-dot").length, findAll(".quorv-gradient-area").length]).toEqual([1, 1]);
});

test.each([
  ["last", "January"],
  ["first", "November"],
])("a bubble over the %s month stays in the drawing, and its tip over the point", (highlightBy, month) => {
  // The first and the last point lie at the edges, where a bubble centred over its point would
  // stick out of the drawing.
  settings.setConfig({ lineChartConfigs: { highlightBy } });
  const long = { label2: "long" };
  const { element } = openStory(
    [{ id: "line", blocks: [{ ...line, ...long }] }],
    { ...texts, long: "By the end of {{utils.monthName(month)}}" },
    { data: { balance }, uxCtrl: skinWith("line-chart", { version: "LC-WT-2" }) },
  );
  element.style.width = "320px";
  const box = () => find(".quorv-dot-label").getBoundingClientRect();
  // Makes sure the text is long enough for the test to mean something: a narrow bubble might fit
  // without being moved.
  expect(box().width).toBeGreaterThan(100);
  const [drawing, tip, dot] = [".quorv-drawing", ".quorv-dot-label-polygon", ".quorv-dot"].map((part) =>
    find(part).getBoundingClientRect(),
  );
  expect(read(find(".quorv-dot-label2-text"))).toContain(month);
  expect(box().left).toBeGreaterThanOrEqual((drawing?.left ?? 0) - 1);
  expect(box().right).toBeLessThanOrEqual((drawing?.right ?? 0) + 1);
  // The bubble may move sideways but its tip may not. The -1 allows a difference of just under 5
  // pixels between the two middles.
  expect((tip?.left ?? 0) + (tip?.width ?? 0) / 2).toBeCloseTo((dot?.left ?? 0) + (dot?.width ?? 0) / 2, -1);
});

test.each([
  ["en", "11, 12, 1"],
  ["he", "1, 12, 11"],
])(
  "a host's chart helper finds the elements of the block, and gets the months from left to right in %s",
  (lang, months) => {
    class BankHelper {
      private selectors: Record<string, string> = {};

      prepareChart(_data: object, _options: object, selectors: Record<string, string>) {
        // The selectors come only with this first call, so the helper keeps them for when it
        // draws. The order of the two calls is part of what a host relies on.
        this.selectors = selectors;
      }

      renderChart(container: Element, { series, lineChartOptions }: PlainMap) {
        // The series arrives in the order in which it is drawn, so in Hebrew it is already
        // reversed and a helper need not know the direction.
        const names = (series as PlainMap[]).map(({ category }) => category).join(", ");
        const month = container.querySelector(this.selectors.$quorvTooltipLineChartDate ?? "");
        month?.append(`${names}: ${Object(lineChartOptions).svgWidth} wide`);
      }
    }
    const uxCtrl = skinWith("line-chart", { version: "LC-1" });
    const { registerBlocks } = uxCtrl;
    // The helper is registered after the skin's own blocks, within the same step, so that nothing
    // the skin registers can replace it.
    uxCtrl.registerBlocks = () => {
      registerBlocks();
      chartHelperFactory.registerChartHelper("lineChartHelper", { helperClass: BankHelper });
    };
    open({}, { uxCtrl, lang });
    expect(read(find(".pstory-line-chart"))).toBe(`${months}: 290 wide`);
  },
);

test("a skin may draw a horizontal line across the chart", () => {
  settings.setConfig({ lineChartConfigs: { horizonalLine_display: true, horizonalLine_y: 40 } });
  open();
  expect(find(".quorv-horizonal-line").getAttribute("y1")).toBe("40");
});

test("a project sets how long the line is drawn, and when its point appears", async () => {
  // The times are long so that both animations are still under way when they are read; a finished
  // one may no longer be listed.
  settings.setConfig({ lineChartConfigs: { lineDuration: 5000, dotsDelay: 5000, dotsDuration: 200 } });
  open();
  const times = () =>
    [".quorv-line", ".quorv-dot"].map((part) => {
      // Until an animation exists its values are undefined, and the check is simply tried again.
      const { delay, duration } = find(part).getAnimations()[0]?.effect?.getTiming() ?? {};
      return [delay, duration];
    });
  await expect.poll(times).toEqual([
    [0, 5000],
    [5000, 200],
  ]);
});

test.each(["en", "he"])("a skin may write amounts beside the line, at their height, in %s", (lang) => {
  settings.setConfig({ lineChartConfigs: { yAxis_display: true } });
  // Gives amounts of 1,000,000, 2,100,000 and 3,000,000, long enough to need room beside the line.
  // The five labels go from the smallest to the largest in steps of 500,000.
  const rows = balance.rows.map(([month = 0, amount = 0]) => [month, 100_000 * Math.round(amount)]);
  open({}, { lang, data: { balance: { ...balance, rows } } });
  const amounts = findAll(".quorv-line-y text");
  expect(amounts.map((each) => each.textContent)).toEqual([
    "1,000,000",
    "1,500,000",
    "2,000,000",
    "2,500,000",
    "3,000,000",
  ]);
  const [drawing, line, largest] = [find(".quorv-drawing"), find(".quorv-line"), amounts[4] as Element].map(
    (part) => part.getBoundingClientRect(),
  ) as [DOMRect, DOMRect, DOMRect];
  // The last label stands for the largest amount, so its middle must be level with the highest
  // point of the line.
  expect(largest.top + largest.height / 2).toBeCloseTo(line.top, -1);
  // The amounts stand on the side where reading starts: left of the line in English, right of it
  // in Hebrew.
  expect(lang === "en" ? largest.right < line.left : largest.left > line.right).toBe(true);
  expect([largest.left >= drawing.left, largest.right <= drawing.right]).toEqual([true, true]);
});

test("a German bank has its own separators in the amounts beside a line", () => {
  const { amountFormat } = settings.getConfigValues();
  // The common clean-up resets only the settings of the line chart, so the format is put back
  // here, even if the test fails.
  onTestFinished(() => settings.setConfig({ amountFormat }));
  settings.setConfig({ lineChartConfigs: { yAxis_display: true }, amountFormat: "-###.###,00 @" });
  const rows = [
    [4, -2000],
    [5, 2000],
  ];
  open({}, { data: { balance: { ...balance, rows } } });
  // Only the separators of the format are used: the labels have neither its decimals nor its
  // currency sign.
  expect(findAll(".quorv-line-y text").map(read)).toEqual(["-2.000", "-1.000", "0", "1.000", "2.000"]);
});

test("a line without listed months has one for each row", () => {
  // The expression for x is evaluated for each row and gives the names. The points are spread
  // evenly, 109 units apart.
  open({ categories: undefined, x: "'week ' + month" });
  const names = findAll(".tick text").map((name) => [name.textContent, name.getAttribute("x")]);
  expect(names).toEqual([
    ["week 11", "0"],
    ["week 12", "109"],
    ["week 1", "218"],
  ]);
});

test("a line without amounts shows nothing", () => {
  open({ y: "missing" });
  // The block is left out altogether, rather than drawn with empty axes.
  expect(find(".pstory-block-line-chart")).toBeNull();
});
