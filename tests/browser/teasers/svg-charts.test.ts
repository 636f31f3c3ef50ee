/*
 * Draws rings, bars and lines in a real browser and checks what a customer would see: positions,
 * sizes, colours and the chosen slice. Most tests start a whole teaser widget through `show`, then
 * look up the drawn elements and measure them. One test builds a ring directly instead, so that it
 * can pass a config and an owner of its own. A start replaces the content of the page, so elements
 * found before a second `show` are no longer part of it.
 */
import { expect, test, vi } from "vitest";
import { svgCharts, type TeaserBlock } from "#teasers";
import { find, findAll, nextFrames, read } from "../read-page";
import { insight, start } from "./show-list";

const show = (teaserTemplate: string, teaserBlocks: TeaserBlock[], lang = "en") =>
  start({ widgetType: "teaser-widget", lang, payload: [insight(1, { teaserTemplate, teaserBlocks })] });

const leftOf = (element: Element) => element.getBoundingClientRect().left;
const isLeftOf = (one: Element, other: Element) => leftOf(one) < leftOf(other);
/**
 * SVG elements have no `click()` method, so the event is made by hand. It has to bubble to reach
 * listeners on the elements around the slice. A missing element is skipped silently, and only the
 * expectation after the tap can notice it.
 */
const tap = (element?: Element | null) => element?.dispatchEvent(new MouseEvent("click", { bubbles: true }));

test("a tap chooses a slice of one ring only, unless the server has marked one", async () => {
  const open = [
    { category: "rent", value: 60 },
    { category: "food", value: 40 },
  ];
  // Only index 1, food, is highlighted. Rent gets an explicit `false`, which must not count as a
  // mark.
  const marked = open.map((slice, i) => ({ ...slice, highlight: i === 1 }));
  const rings = [open, open, marked].map((slices, i) => ({
    blockId: `chart${i + 1}`,
    type: "pie-chart",
    slices,
  }));
  show("pie", rings);
  // Gives one entry for each ring in page order. The id is on the parent of the selected element,
  // and a ring without a choice gives undefined.
  const chosen = () =>
    findAll(".pstory-pie-chart").map((ring) => {
      const slice = ring.querySelector(".quorv-selected");
      return slice?.parentElement?.getAttribute("pstory-id");
    });
  expect(chosen()).toEqual([undefined, undefined, "food"]);
  const [first, second, third] = findAll('[pstory-id="rent"] path');
  tap(first);
  // The third ring has a choice from the server, so this tap must leave it at food.
  tap(third);
  // A tap beside a slice only opens the story.
  await nextFrames();
  // The point is 3 pixels to the right of the box around the second ring's rent slice, at half its
  // height. The event goes to the `svg` itself, as it does when no slice is hit.
  const { right = 0, top = 0, height = 0 } = second?.getBoundingClientRect() ?? {};
  const beside = { clientX: right + 3, clientY: top + height / 2 };
  second?.closest("svg")?.dispatchEvent(new MouseEvent("click", beside));
  expect(chosen()).toEqual(["rent", undefined, "food"]);
});

test("a host's ring has its own colours, arrows and a row with the chosen slice", () => {
  const config = {
    pieGraphPalette: () => ["rgb(1, 2, 3)"],
    pieGrayColors: () => ["rgb(4, 5, 6)"],
    pieOptions: { showInfoContainer: true },
  };
  const slices = [
    { category: "Rent", value: 60, label: "$60" },
    { category: "Food", value: 40, label: "$40" },
  ];
  const block = { blockId: "chart1", type: "pie-chart", slices };
  const notifyEvent = vi.fn();
  const owner = { config: {}, actionsMap: [], notifyEvent };
  const chart = new svgCharts.NewPieChartBlockProduct(owner, block, config);
  document.body.innerHTML = "<main></main>";
  chart.render(find("main"), block);
  chart.bindEvents();
  const shown = () => [
    read(find(".pstory-pie-info")),
    ...findAll(".quorv-arc path").map(({ style }) => style.fill),
  ];
  // Right after drawing, the row names Rent while both arcs are still grey. The arrow moves on to
  // Food, and then only Food's arc has the colour of the palette.
  expect(shown()).toEqual(["$60 Rent", "rgb(4, 5, 6)", "rgb(4, 5, 6)"]);
  find(".pstory-next-arrow").click();
  expect(shown()).toEqual(["$40 Food", "rgb(4, 5, 6)", "rgb(1, 2, 3)"]);
  tap(findAll('[pstory-id="Rent"] path')[0]);
  // The choice that the ring starts with is not reported to the owner. Only the two changes are,
  // the arrow's first and then the tap's.
  expect(notifyEvent.mock.calls).toEqual([
    [chart, "setSelectedValue", "Food"],
    [chart, "setSelectedValue", "Rent"],
  ]);
});

test("the text of a ring keeps its format from line to line", () => {
  const slices = [{ category: "food", value: 1 }];
  // The bold tag is opened before the line break and closed after it. Each line is an element of
  // its own, so each needs its own bold part.
  show("pie", [{ blockId: "chart1", type: "pie-chart", slices, centerText: "<b>$412<br>of $600</b>" }]);
  const lines = findAll(".quorv-total-txt");
  expect(lines.map(read)).toEqual(["$412", "of $600"]);
  expect(lines.map((line) => line.querySelector('[font-weight="bold"]')?.textContent)).toEqual([
    "$412",
    "of $600",
  ]);
});

test("a long text fits into its ring", () => {
  const slices = [{ category: "food", value: 1 }];
  show("pie", [{ blockId: "chart1", type: "pie-chart", slices, centerText: "$1,234,567<br>of $2,000,000" }]);
  const ring = find(".quorv-arc path").getBoundingClientRect();
  for (const line of findAll(".quorv-total-txt"))
    expect(line.getBoundingClientRect().width).toBeLessThan(0.8 * ring.width);
});

test.each([
  [["In", "Out"], 6],
  [[], 3],
])("bars of three months with the series %o are all inside their card", (seriesLabels, count) => {
  const categories = ["Mar", "Apr", "May"];
  // With two labels a month holds a list of two values, which gives 3 × 2 = 6 bars. Without labels
  // a month is one bare object, which gives 3.
  const series = categories.map(() =>
    seriesLabels.length > 0 ? seriesLabels.map((mode) => ({ mode, value: 5 })) : { value: 5 },
  );
  show("horizontalBar", [{ blockId: "chart", type: "bar-chart", categories, seriesLabels, series }]);
  const card = find(".teaser-body").getBoundingClientRect();
  const bars = findAll(".quorv-chart-rect").map((bar) => bar.getBoundingClientRect());
  expect(bars.filter(({ top, bottom }) => top >= card.top && bottom <= card.bottom)).toHaveLength(count);
});

test("upright bars of two series are side by side, and the last month is chosen", () => {
  const seriesLabels = ["In", "Out"];
  // The values are grouped by series here, not by month: both months of In come first, then both
  // of Out.
  const series = seriesLabels.map((mode) => [4, 5].map((category) => ({ mode, category, value: 5 })));
  const chart = { blockId: "chart", type: "multiVertical-bar-chart", categories: ["Apr", "May"] };
  show("verticalBar", [{ ...chart, seriesLabels, series }]);
  const bars = findAll(".quorv-chart-rect");
  // Four different left edges mean that no bar stands on top of another.
  expect(new Set(bars.map(leftOf)).size).toBe(4);
  expect(bars.map((bar) => bar.matches(".quorv-selected"))).toEqual([false, false, true, true]);
  // A single series that has a name is drawn as one of several.
  show("verticalBar", [{ ...chart, seriesLabels: ["Out"], series: series.slice(1) }]);
  expect(findAll(".quorv-chart-rect")).toHaveLength(2);
});

test.each([
  ["en", false],
  ["he", true],
])(
  "in %s the latest month of a line is at the end of the line, and the names of bars are at its start",
  (lang, isMirrored) => {
    // The months run over the end of a year, so the latest one, 1, has the smallest number.
    // Sorting by number would put it first.
    const series = [11, 12, 1].map((category, i) => ({ category, value: 10 * i }));
    show("lineChart", [{ blockId: "chart", type: "line-chart", series }], lang);
    const dot = find(".quorv-dot");
    expect(isLeftOf(find(".quorv-line"), dot)).toBe(!isMirrored);
    // The width is read without waiting for a frame, so the drawing has to follow its container
    // through layout alone.
    find("main").style.width = "300px";
    expect(find(".quorv-drawing").clientWidth).toBe(find(".pstory-line-chart").clientWidth);

    // Out comes first here but second in the labels, so a bar has to find its series by `mode` and
    // not by its position.
    const bars = [[{ mode: "Out", value: 5 }], [{ mode: "In", value: 10 }]];
    const chart = {
      blockId: "chart",
      type: "bar-chart",
      categories: ["May"],
      seriesLabels: ["In", "Out"],
      series: bars,
    };
    show("horizontalBar", [chart], lang);
    expect(isLeftOf(find(".tick text"), find(".quorv-chart-rect"))).toBe(!isMirrored);
    const [income, spending] = ["In", "Out"].map(
      (mode) => find(`.quorv-chart-rect.${mode}`).getBoundingClientRect().width,
    );
    expect(income).toBeGreaterThan(spending ?? 0);
  },
);
