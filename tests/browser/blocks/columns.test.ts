/*
 * Opens a story with a column chart over months, followed by a button whose text contains the
 * chosen month, and checks both after taps, clicks and keys. One group of cases uses a single
 * amount for each month, the other a series for money in and one for money out. A choice has to
 * reach the columns, the month picker, the amounts and the spoken text, and the story itself if
 * the block names a variable. Device type, settings, theme and templates are shared, so tests that
 * change them set them before opening and put them back.
 */
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { browserDetector, quorvane, settings, templates } from "#core";
import type { BlockDefinition, DialogDefinition } from "#processing";
import type { StoryConfig } from "#story";
import { openStory } from "../open-story";
import { find, findAll, read } from "../read-page";
import { recordCalls } from "./record-calls";
import { skinWith } from "./skin-with";
import { spending, table } from "./spending-chart";

const pairs: BlockDefinition = {
  ...spending,
  subType: "multi",
  src: "flows",
  series: "mode",
  seriesNames: "modes",
};

const budget = { label: "budget", value: "budget" };

/**
 * The lists for budgets have no months of their own and are matched by position: three numbers for
 * the three months of one table, two for the two months of the other. The table without rows still
 * has its columns.
 */
const data = {
  months: table("month amount", [3, 1200], [4, -300.5], [5, 2400]),
  flows: table("month mode amount", [4, "in", 900], [4, "out", 700], [5, "in", 800], [5, "out", -1600]),
  modes: table("mode", ["in"], ["out"]),
  soFar: table("month amount", [3, 600], [4, 0], [5, 9999]),
  none: table("month amount"),
  budget: [1800, 1800, 1800],
  plan: [1000, 500],
};

const texts = {
  amount: "{{Amount amount format='@###,###.00'}}",
  european: "{{Amount amount format='@###.###,00'}}",
  budget: "Your budget",
  soFar: "Up to the 18th",
  next: "Month {{month}}",
};

const next: DialogDefinition = { id: "next", blocks: [{ type: "txt", txt: "next" }] };

/**
 * The config is spread last, so a test that passes data replaces all of it and has to spread the
 * common data in again.
 */
const open = (block: BlockDefinition, config: Partial<StoryConfig> = {}) =>
  openStory([{ id: "chart", blocks: [block], next: { target: "next" } }, next], texts, { data, ...config });

const months = () => findAll(".quorv-month-picker-item");
/**
 * A chosen column has no text, so its class name stands in for it, while a chosen month gives its
 * name. A click on March thus yields "quorv-bar quorv-selected" and "Mar".
 */
const chosen = () =>
  findAll(".quorv-selected").map((element) => element.textContent?.trim() || element.className);
const heights = () => findAll(".quorv-bar-wrapper").map(({ offsetHeight }) => offsetHeight);

beforeEach(() => browserDetector.setDeviceType("quorv-mobile"));
afterEach(() => browserDetector.setDeviceType(null));

test("a tap on a month shows its amount, and the story continues with it", () => {
  const { reports } = recordCalls();
  // The screen reader of Android itself says how to choose.
  vi.spyOn(browserDetector, "browser", "get").mockReturnValue("Chrome");
  open(spending);
  expect(read(find(".quorv-month-amount"))).toBe("$2,400.00");
  expect(read(find(".pstory-frame"))).toContain("Month 5");
  expect(months()[2]?.ariaLabel).toBe("selected, May, tab, 3 of 3, , 2,400.00 dollars");

  months()[1]?.click();
  // The second tap on the same month must change nothing and must not be reported again, which is
  // why a single report is expected below. The month shown at the start is not reported either.
  months()[1]?.click();
  expect(read(find(".quorv-month-amount"))).toBe("-$300.50");
  expect(read(find(".quorv-accessibility-bar-selected-text"))).toBe(
    "selected, April, tab, 2 of 3, , minus 300.50 dollars,",
  );
  expect(read(find(".pstory-frame"))).toContain("Month 4");
  expect(months().map(({ ariaSelected }) => ariaSelected)).toEqual(["false", "true", "false"]);
  expect(reports).toEqual([["bar-chart", "4"]]);
});

test("a chart whose series have no name shows their amounts", () => {
  const flows = table("month mode amount", [4, null, 900], [5, "", 800]);
  open({ ...pairs, seriesNames: undefined }, { data: { ...data, flows } });
  expect(read(find(".quorv-static-tooltip-amount"))).toBe("$800.00");
  expect(months().map((month) => month.textContent)).toEqual(["Apr", "May"]);
});

test("a month can be chosen by its column, unless the project turns that off", () => {
  open(spending);
  findAll(".quorv-bar")[0]?.click();
  expect(chosen()).toEqual(["quorv-bar quorv-selected", "Mar"]);

  settings.setConfig({ isBarClickable: false });
  open(spending);
  findAll(".quorv-bar")[0]?.click();
  expect(find(".quorv-month-picker-item.quorv-selected").textContent).toBe("May");
  settings.setConfig({ isBarClickable: undefined });
});

test("if the story does not ask for a month, a choice changes only the chart", () => {
  const { reports } = recordCalls();
  // Without the variable and the default, the block has no link to the story. The data still holds
  // an entry called "month", which must neither choose a column nor be affected by the choice.
  const { var: _variable, default: _default, ...plain } = spending;
  open(plain, { data: { ...data, month: "of no matter" } });
  months()[0]?.click();
  expect(read(find(".quorv-month-amount"))).toBe("$1,200.00");
  expect(reports).toEqual([]);
});

test("months without data show nothing", () => {
  open({ ...spending, src: "none" });
  expect(findAll(".pstory-block-bar-chart")).toEqual([]);
  // Only the chart is left out; the button after it is still drawn, even though there is no month
  // to fill in.
  expect(read(find(".pstory-frame"))).toContain("Month");
});

test("arrow keys move through the months to the next block, and Enter chooses one", async () => {
  browserDetector.setDeviceType("quorv-desktop");
  open(spending);
  find(".pstory-block-content").focus();
  // From the block itself the first arrow goes to March and the second to April, where Enter
  // chooses. The two arrows after that pass May and leave the chart, and the button they reach
  // already says "Month 4".
  await userEvent.keyboard("{ArrowRight}{ArrowRight}{Enter}");
  expect(document.activeElement).toBe(months()[1]);
  expect(months()[1]?.ariaSelected).toBe("true");
  await userEvent.keyboard("{ArrowRight}{ArrowRight}");
  expect(read(document.activeElement as Element)).toBe("Month 4");
});

test("in Hebrew the newest month is read last and is on the left, with its own budget", () => {
  const line = { label: "budget", value: "plan" };
  open({ ...pairs, benchmarkLines: [line] }, { lang: "he" });
  expect(months().map(({ textContent }) => textContent)).toEqual(["אפר'", "מאי"]);
  const [april, may] = months();
  expect(may?.ariaLabel).toContain("2 of 2");
  expect(may?.offsetLeft).toBeLessThan(Number(april?.offsetLeft));
  // Takes the vertical positions out of the path, the numbers after each comma, and skips the
  // first. They grow downwards, so the larger one on the left is the lower budget: 500 for May,
  // against 1,000 for April on the right.
  const [, left, right] =
    find(".quorv-line")
      .getAttribute("d")
      ?.match(/,[\d.]+/g) ?? [];
  expect(Number(left?.slice(1))).toBeGreaterThan(Number(right?.slice(1)));

  // Columns are counted from the left, where May comes first, so the second one is April. The
  // picker lists April first in the document but shows it on the right, hence the mark at 50% of
  // two months.
  findAll(".quorv-series-wrapper")[1]?.click();
  expect([april, may].map((month) => month?.ariaSelected)).toEqual(["true", "false"]);
  expect(find(".pstory-month-picker-selected-tab").style.left).toBe("50%");
});

test("money in and out are side by side, with the amounts of the chosen month", () => {
  open(pairs);
  const figures = () => findAll(".quorv-static-tooltip").map((figure) => read(figure));
  expect(figures()).toEqual(["inflows$800.00", "outflows-$1,600.00"]);
  // The fourth column is the -1,600 of May. With two series it is drawn upwards by its size, so it
  // is taller than 900, 700 and 800, and no column counts as negative.
  expect(heights()[3]).toBe(Math.max(...heights()));
  expect(findAll(".quorv-negative-bar")).toEqual([]);

  findAll(".quorv-series-wrapper")[0]?.click();
  expect(figures()).toEqual(["inflows$900.00", "outflows$700.00"]);
});

test.each([
  ["in large text", "32px", 900],
  ["if they are long", "16px", -1234567.89],
])("the amounts of a month are below each other %s", (_when, textSize, amount) => {
  document.documentElement.style.fontSize = textSize;
  const flows = table("month mode amount", [5, "in", amount], [5, "out", 700]);
  open(pairs, { data: { ...data, flows } });
  find(".pstory-frame").style.width = "320px";
  const [incoming, outgoing] = findAll(".quorv-static-tooltip").map((figure) =>
    figure.getBoundingClientRect(),
  );
  // The rectangles are already measured and do not change any more, so the text size can be put
  // back before the check. In this order a failing check does not leave large text to later tests.
  document.documentElement.style.fontSize = "";
  expect(outgoing?.top).toBeGreaterThanOrEqual(Number(incoming?.bottom));
});

test("a budget above all columns is inside the chart, and stays when another month is chosen", () => {
  // Divided by 10, the largest amount is 999.90, so a budget of 1,800 lies above every column and
  // the scale has to make room for it. A smaller top means higher on the page.
  open({ ...spending, src: "soFar", y: "amount / 10", benchmarkLines: [budget] });
  const line = find(".quorv-bar-benchmark-line");
  expect(line.textContent?.trim()).toBe("Your budget");
  expect(Number.parseFloat(line.style.top)).toBeLessThan(
    Number.parseFloat(find(".quorv-bar-wrapper").style.top),
  );
  months()[0]?.click();
  // The very same element must still be in the page: a line that was removed and drawn anew would
  // fail here.
  expect(line.isConnected).toBe(true);
});

// A single line across the chart can stand for only one amount, so a budget that differs or is
// missing for even one month draws none.
test.each<[string, (number | null)[], number]>([
  ["the same for all months", [1800, 1800, 1800], 1],
  ["another one for each month", [1800, 1700, 1800], 0],
  ["unknown for a month", [null, 1800, 1800], 0],
])("over one series a budget is drawn if it is %s", (_what, amounts, count) => {
  open({ ...spending, benchmarkLines: [budget] }, { data: { ...data, budget: amounts } });
  expect(findAll(".quorv-bar-benchmark-line")).toHaveLength(count);
});

test("a mark shows what each month had reached by the same day, at most at the end of its column", () => {
  open({ ...spending, indicator: { indicatorSrc: "soFar", indicatorLegend: "soFar" } });
  expect(read(find(".quorv-legend-wrapper"))).toBe("Up to the 18th");
  const marks = findAll(".quorv-indicator");
  // March had reached 600 of 1,200, April 0 against -300.50, and May 9,999, which is more than its
  // 2,400. The last mark is therefore cut to the full height of its column.
  expect(marks.map(({ className }) => /\S*(top|bottom)-bar/.exec(className)?.[0])).toEqual([
    "bottom-bar",
    "negative-top-bar",
    "top-bar",
  ]);
  expect(marks[2]?.offsetHeight).toBe(heights()[2]);
});

test.each([
  ["one series", spending, "bar-chart"],
  ["several series", pairs, "comparable"],
])("a host's colours are used for the chosen column of %s", (_what, block, kind) => {
  const { theme } = quorvane.config;
  quorvane.config.theme = { outflowColor: "#ff0000", brandColor: "#00ff00" };
  open(block);
  // The theme is put back as soon as the story is open, before any check can fail. The checks look
  // at class names, not at the colours themselves.
  quorvane.config.theme = theme;
  const chosen = find(`.quorv-theme-${kind}-selected-background .quorv-bar.quorv-selected`);
  expect(chosen).not.toBeNull();
  expect(find(".quorv-theme-brandColor-background").className).toContain("month-picker-selected-tab");
});

test("when the amount comes into view it counts up, and ends with its original text", async () => {
  open({ ...spending, label: "european" }, { data: { ...data, months: table("month amount", [5, 1234]) } });
  const amount = find(".quorv-month-amount");
  const shown: unknown[] = [];
  // The observer notices replaced child nodes, not edits within a text node. The first text it
  // records must be below 1,000, so without a separator for thousands, yet already have the comma
  // of the European format that the last one, "$1.234,00", ends with.
  new MutationObserver(() => shown.push(read(amount))).observe(amount, { childList: true, subtree: true });
  await expect.poll(() => shown.at(-1)).toBe("$1.234,00");
  expect(shown[0]).toMatch(/^\$\d{1,3},00$/);
});

test.each([
  ["BC-1", "single", "picker wrapper amount"],
  ["BC-3", "single", "wrapper picker"],
  ["BC-4", "single", "picker wrapper"],
  ["BC-5", "single", "amount wrapper picker"],
  ["CC-18-2", "multi", "picker wrapper amount"],
  ["CC-1", "multi", "picker figures wrapper amount"],
  ["CC-2", "multi", "figures wrapper picker"],
  ["CC-3", "multi", "figures wrapper picker"],
  ["CC-4", "multi", "picker wrapper figures"],
  ["CC-5", "multi", "figures wrapper picker"],
])("version %s of %s has its parts in their order, and follows a choice", (version, subType, order) => {
  const uxCtrl = skinWith("bar-chart", { version, subType });
  open(subType === "multi" ? pairs : spending, { uxCtrl });
  const names = {
    "month-picker-outer-wrapper": "picker",
    "tooltip-container": "figures",
    "month-amount": "amount",
  };
  // Each part is named by its first class: "quorv-month-amount" becomes "amount" through the
  // table, and "quorv-bar-chart-wrapper" becomes "wrapper" by losing its prefixes. The order is
  // that of the document, not of the layout.
  const parts = [...(find(".pstory-block-content").firstElementChild?.children ?? [])].map(
    ({ classList: [name = ""] }) => {
      const part = name.replace("quorv-", "");
      return names[part as keyof typeof names] ?? part.replace("bar-chart-", "");
    },
  );
  expect(parts.join(" ")).toBe(order);
  months()[0]?.click();
  // The first month is March with $1,200.00 for one series, and April with $900.00 coming in for
  // two.
  expect(read(find(".pstory-block-bar-chart"))).toMatch(/\$(1,200|900)\.00/);
});

test.each([
  ["pure-bar-chart-bc2", spending],
  ["comparable-chart-cc2", pairs],
])("a host's own markup of %s gets what only our block knows", (name, chart) => {
  const known = ".quorv-month-amount, .quorv-static-tooltip-amount, .quorv-accessibility-bar-selected-text";
  const lines = ".quorv-bar-benchmark-container, .quorv-bar-chart-container svg, .quorv-bar-budget-label";
  const show = () => {
    open({ ...chart, benchmarkLines: [budget] });
    const columns = findAll(".quorv-bar-chart-container, .quorv-bar-wrapper");
    return [read(find(".pstory-block-bar-chart")), columns.map(({ className }) => className.trim())];
  };
  const id = `pstory-block-${name}`;
  const draw = templates[id] as (context: unknown) => string;
  // The expected result has to be taken while the block's own template is still in place.
  const normal = show();
  // Registered before the template is replaced, so the original returns even if the comparison
  // fails.
  onTestFinished(() => {
    templates[id] = draw;
  });
  // Stands for a host's template by drawing the normal markup and then stripping it: amounts and
  // spoken text are emptied, budget lines and labels removed, and columns lose the classes that
  // depend on their amounts. The comparison below holds only if the block adds all of this to the
  // finished markup itself.
  templates[id] = (context) => {
    const own = document.createElement("div");
    own.innerHTML = draw(context);
    for (const part of own.querySelectorAll(known)) part.replaceChildren();
    for (const line of own.querySelectorAll(lines)) line.remove();
    for (const column of own.querySelectorAll(".quorv-in, .quorv-out, .quorv-negative"))
      column.classList.remove("quorv-in", "quorv-out", "quorv-negative");
    return own.innerHTML;
  };
  expect(show()).toEqual(normal);
});
