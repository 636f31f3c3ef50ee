/*
 * Renders charts on a page 320 px wide, like a small phone, and measures the laid-out texts to
 * prove that names and amounts neither collide nor leave the view. Most cases go through show,
 * which sets the root font size, builds rows of months, opens the block and waits for the layout.
 * The edges of the texts are then read from the page, sorted from left to right and compared with
 * their neighbours. Device type, page width and font size are state of the whole document, so they
 * are cleaned up after every test.
 */
import { beforeEach, expect, test } from "vitest";
import { browserDetector } from "#core";
import type { BlockDefinition } from "#processing";
import { openStory } from "../open-story";
import { find, findAll, nextFrames, read } from "../read-page";
import { showBlocks } from "./show-blocks";
import { skinWith } from "./skin-with";
import { spending, table } from "./spending-chart";

/**
 * The keys after the spread win, so the undefined values hide any var and default that the shared
 * chart may bring.
 */
const amounts = { ...spending, x: "utils.monthName(month)", var: undefined, default: undefined };
const texts = { amount: "{{Amount amount format='@###,###.00'}}", month: "{{utils.monthName(month)}}" };

/** Shows a chart with the full names of the latest months, in the width of a small phone. */
async function show(
  block: BlockDefinition,
  count: number,
  { lang = "en", textSize = 16, blockClass = "" } = {},
) {
  document.documentElement.style.fontSize = `${textSize}px`;
  // Months start at 9 and wrap after 12: six rows give 9, 10, 11, 12, 1, 2. The factor (7 * i) % 5
  // runs through 0, 2, 4, 1, 3, so neighbouring amounts differ, from 1234.56 up to 4478.56.
  const rows = Array.from({ length: count }, (_, i) => [1 + ((i + 8) % 12), 1234.56 + 811 * ((7 * i) % 5)]);
  // Without a blockClass there is nothing to spread below, and uxCtrl isn't passed at all.
  const skin = blockClass && { uxCtrl: skinWith(block.type, { blockClass, subType: "single" }) };
  showBlocks([{ ...amounts, ...block }], texts, {
    lang,
    data: { months: table("month amount", ...rows) },
    ...skin,
  });
  // Positions are measured right after this function, so the chart must have been laid out by
  // then.
  await nextFrames();
}

/** The edges of all texts on the page that are not empty. */
const edgesOf = (selector: string) =>
  findAll(selector)
    .filter((element) => read(element))
    .map((element) => {
      // A range measures the text itself. The box of the element may be wider than its text, which
      // would report collisions that nobody sees, or narrower, which would hide real ones.
      const text = document.createRange();
      text.selectNodeContents(element);
      const { left, right } = text.getBoundingClientRect();
      return { left, right };
    })
    .sort((one, other) => one.left - other.left);

// The font size is left to the tests, but is removed here too: Vitest runs the function returned
// from this hook after the test, and dropping the style attribute of the root element clears what
// show has set there.
beforeEach(() => {
  browserDetector.setDeviceType("quorv-mobile");
  document.body.style.width = "320px";
  return () => {
    browserDetector.setDeviceType(null);
    document.body.removeAttribute("style");
    document.documentElement.removeAttribute("style");
  };
});

const charts = [
  { chart: "columns", names: ".quorv-month-picker-item" },
  { chart: "drawn columns", names: ".quorv-xAxis-label", blockClass: "SvgBarChartBlock" },
  { chart: "drawn pins", block: { type: "pin-chart" }, names: ".quorv-xAxis-label" },
  {
    chart: "upright pins",
    block: { type: "pin-graph" },
    names: ".quorv-date-txt",
    blockClass: "PinGraphChartBlockPCV3",
  },
  {
    chart: "a line",
    block: { type: "line-chart", categories: "months", label2: "month" },
    names: ".tick text",
  },
];
const sizes = [
  { count: 6, lang: "en", textSize: 16 },
  { count: 6, lang: "en", textSize: 32 },
  { count: 9, lang: "he", textSize: 16 },
  { count: 12, lang: "en", textSize: 32 },
  { count: 24, lang: "he", textSize: 16 },
  { count: 24, lang: "en", textSize: 32 },
];

// Five charts in six sizes make 30 cases. The keys of a chart are spread last, and those that the
// callback doesn't name itself, such as blockClass, lang and textSize, reach show through phone.
test.each(charts.flatMap((chart) => sizes.map((size) => ({ ...size, ...chart }))))(
  "on a small phone the names of $count months below $chart stay apart and in view ($lang, text of $textSize px)",
  async ({ block, count, names, ...phone }) => {
    // Charts without a block of their own stay bar charts, as spreading undefined adds nothing.
    await show({ type: "bar-chart", ...block }, count, phone);
    const edges = edgesOf(names);
    // Without this check a selector that finds nothing would pass the comparison of neighbours
    // below.
    expect(edges.length).toBeGreaterThan(2);
    const [first, last] = [edges[0]?.left, edges[edges.length - 1]?.right];
    expect([Number(first) >= 0, Number(last) <= 320]).toEqual([true, true]);
    // Names need a gap of at least 1 px to the one before. For the first name there is no
    // predecessor, so the limit is NaN, the comparison is false and it isn't reported.
    expect(edges.filter(({ left }, i) => left < Number(edges[i - 1]?.right) + 1)).toEqual([]);
  },
);

test.each([
  ["drawn columns", { blockClass: "SvgBarChartBlock" }, "bar-chart"],
  ["drawn pins", {}, "pin-chart"],
])(
  "the amounts over %s can be read, and grow with the text size of the phone",
  async (_what, phone, type) => {
    const readSize = async (textSize: number) => {
      await show({ type }, 6, { ...phone, textSize });
      const edges = edgesOf(".quorv-label");
      expect(edges.filter(({ left }, i) => left < Number(edges[i - 1]?.right))).toEqual([]);
      const [label, drawing] = findAll(".quorv-label, .quorv-drawing").reverse();
      // If there is no second match the size becomes 0 and misses the minimum of 11 px below.
      return Number.parseFloat(getComputedStyle(label as Element).fontSize) * (drawing ? 1 : 0);
    };
    // Both readings use the same page, so the second chart may be opened only after the first one
    // is measured. The awaits inside the array run one after the other.
    const [normal, large] = [await readSize(16), await readSize(32)];
    expect(normal).toBeGreaterThanOrEqual(11);
    // The root font size doubles, but the labels need to grow by just over a fifth, as they have
    // to fit beside each other.
    expect(large).toBeGreaterThan(1.2 * normal);
  },
);

// Rounding can change the length of an amount: 999,999.5 gets a digit more as $1,000,000, and
// 9999.5 becomes $10,000. An amount of -0.4 has to lose its sign as well, giving $0.
test.each([
  ["drawn columns", "vertical", 16, [347.9, 999_999.5, 12_345_678.49], "$348$1,000,000$12,345,678"],
  ["drawn columns", "vertical", 16, [-0.4, 999.5, 12_345_678.49], "$0$1,000$12,345,678"],
  ["horizontal bars", "horizontal", 32, [9999.5, 1999.7, 12_345_678.49], "$10,000$2,000$12,345,678"],
])(
  "amounts of %s are rounded if there is no room for their cents",
  async (_what, direction, textSize, shown, rounded) => {
    const rows = shown.map((amount, i) => [i + 1, amount]);
    document.documentElement.style.fontSize = `${textSize}px`;
    showBlocks([{ ...amounts, direction, x: "'Household and garden ' + month" }], texts, {
      data: { months: table("month amount", ...rows) },
      uxCtrl: skinWith("bar-chart", { blockClass: "SvgBarChartBlock", subType: "single" }),
    });
    await nextFrames();
    // Just the innermost tspans that are displayed count. An outer one would repeat the text of
    // its parts, and hidden parts, such as cents without room, must not be read.
    const visible = findAll(".quorv-label tspan").filter(
      (part) => part.childElementCount === 0 && getComputedStyle(part).display !== "none",
    );
    expect(visible.map(read).join("")).toBe(rounded);
  },
);

test.each([
  ["months", { x: "utils.monthName(month)" }, 16],
  ["months in large text", { x: "utils.monthName(month)" }, 32],
  ["long names", { x: "'Household and garden supplies ' + month" }, 16],
])(
  "horizontal bars begin beside their names, and their amounts stay in view: %s",
  async (_what, names, textSize) => {
    await show({ type: "bar-chart", direction: "horizontal", ...names }, 3, {
      blockClass: "SvgBarChartBlock",
      textSize,
    });
    const bars = findAll(".quorv-chart-rect").map((bar) => bar.getBoundingClientRect().left);
    // The name that reaches furthest right must end before the bar that begins furthest left, so
    // one long name can't run into the bar of another row.
    expect(Math.max(...edgesOf(".tick text").map(({ right }) => right))).toBeLessThan(Math.min(...bars));
    // The page is 320 px wide, so this keeps at least 15 px free beside the longest amount.
    expect(Math.max(...edgesOf(".quorv-label").map(({ right }) => right))).toBeLessThan(305);
    const lines = findAll(".tick text").map((line) => line.getBoundingClientRect().top);
    const tops = [...lines].sort((one, other) => one - other);
    // Long names may take several lines. Sorted by their tops, two successive lines must be at
    // least 14 px apart, whether they belong to one name or to two.
    expect(tops.filter((top, i) => top < Number(tops[i - 1]) + 14)).toEqual([]);
  },
);

/**
 * Three ways to put the same blocks side by side. Each function returns the part of a dialog that
 * differs, and the test adds the id.
 */
const rows = {
  "an arrangement": (blocks: BlockDefinition[]) => ({
    blocks: [{ type: "layout", layout: "horizontal", blocks }],
  }),
  "a box of columns": (blocks: BlockDefinition[]) => ({
    blocks: [{ type: "h-box", columns: blocks.map((block) => ({ width: 6, blocks: [block] })) }],
  }),
  "a dialog": (blocks: BlockDefinition[]) => ({ class: "quorv-horizontal", blocks }),
};

test.each([
  ["a line", { type: "line-chart", categories: "months", label2: "month" }],
  ["pins", { type: "pin-chart" }],
  ["columns", { type: "bar-chart" }],
])("%s in half a row stays in it, and can be read", async (_what, chart) => {
  const months = table("month amount", ...[9, 10, 11, 12, 1, 2].map((month) => [month, 100 * month]));
  for (const [name, makeRow] of Object.entries(rows)) {
    const blocks = [
      { ...amounts, ...chart },
      { type: "txt", txt: "month" },
    ];
    openStory([{ id: "row", ...makeRow(blocks) }], texts, { data: { months, month: 5 } });
    await nextFrames();
    const parts = findAll(".quorv-drawing, .quorv-drawing text, .quorv-bar, .quorv-month-picker-item");
    // The furthest right edge of anything drawn counts, since texts or bars can stick out of a
    // drawing that itself fits.
    const end = Math.max(...parts.map((part) => part.getBoundingClientRect().right));
    expect(end, name).toBeLessThan(find(".pstory-block-text").getBoundingClientRect().left);
    // The chart is drawn once, not first for the whole row.
    const drawing = document.querySelector<SVGSVGElement>(".quorv-drawing");
    // A drawing made for the whole row and then squeezed into half of it would be shown at about
    // half the width of its viewBox, far below the 90% asked for here. Charts built without such a
    // drawing skip the check.
    if (drawing) expect(drawing.clientWidth, name).toBeGreaterThan(0.9 * drawing.viewBox.baseVal.width);
  }
});

test.each([
  ["columns", "bar-chart", ".quorv-month-picker-item"],
  ["pins", "pin-chart", ".quorv-xAxis-label"],
])("months below %s lose their year before a part of it is cut", async (_what, type, names) => {
  await show({ type, x: "utils.monthName(month) + ' 2026'" }, 6);
  expect(findAll(names).map(read)).toEqual(["Sep", "Oct", "Nov", "Dec", "Jan", "Feb"]);
});

// Twelve full names don't fit, so the others shrink to initials. At first the last month, August,
// is the chosen one; index 4, counted from September, is January.
test("of twelve months the chosen one has its short name, whichever it is", async () => {
  await show({ type: "bar-chart" }, 12);
  const names = () => findAll(".quorv-month-picker-item").map(read).join(" ");
  expect(names()).toBe("S O N D J F M A M J J Aug");
  findAll(".quorv-month-picker-item")[4]?.click();
  expect(names()).toBe("S O N D Jan F M A M J J A");
});

test.each(["en", "he"])("none of twelve months loses its name to the chosen one, in %s", async (lang) => {
  await show({ type: "bar-chart" }, 12, { lang });
  for (const month of findAll(".quorv-month-picker-item")) {
    month.click();
    const edges = edgesOf(".quorv-month-picker-item");
    // Names that became empty are left out of edgesOf, so a count of 12 proves that every month
    // still shows some text.
    expect(edges, read(month)).toHaveLength(12);
    expect(edges.filter(({ left }, i) => left < Number(edges[i - 1]?.right) + 1)).toEqual([]);
  }
});

test("the buttons for screen readers are above the months of SVG columns", async () => {
  await show({ type: "bar-chart" }, 6, { blockClass: "SvgBarChartBlockProduct" });
  const middles = (selector: string) =>
    findAll(selector)
      .map((part) => part.getBoundingClientRect())
      .map(({ left, right }) => (left + right) / 2)
      .sort((one, other) => one - other);
  const [buttons, months] = [middles(".quorv-accessibility-chart-button"), middles(".quorv-xAxis-label")];
  // Both lists are sorted by position, so the buttons are matched with the months from left to
  // right, with a tolerance of 2 px. A missing month gives NaN and thus false, and a wrong number
  // of buttons changes the length of the array.
  expect(buttons.map((middle, i) => Math.abs(middle - Number(months[i])) < 2)).toEqual(Array(6).fill(true));
});
