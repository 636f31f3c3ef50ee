/*
 * Draws teaser cards with charts in a real browser and checks what their elements show: column
 * heights, bar widths, line paths, ring slices and texts. The `show` helper puts one block with
 * the id `chart` into a card of the given layout, and the checks then read the page as a whole, so
 * they concern the card drawn last. Two of the tests draw a chart from numbers and again from
 * formatted texts, and compare the two drawings instead of using fixed values.
 */
import { expect, test } from "vitest";
import { SkinSetup, type TeaserBlock } from "#teasers";
import { findAll, read, showCard } from "./show-card";

new SkinSetup().init();

const show = (teaserTemplate: string, block: Partial<TeaserBlock>) =>
  showCard({ teaserTemplate, teaserBlocks: [{ blockId: "chart", ...block }] });

const heights = () => findAll(".quorv-bar-wrapper").map(({ offsetHeight }) => offsetHeight);

test("a card shows a column for each month, and the amount of the last one unless another is chosen", () => {
  const series = [
    { value: 10, label: "$10" },
    { value: 20, label: "$<b>20</b>" },
    { value: 40, label: "$40" },
  ];
  const chart = { type: "bar-chart", categories: ["Jan", "Feb", "Mar"], series };
  expect(read(show("verticalBar", chart))).toContain("$40");
  // The largest amount, 40, gets 35 px and the others their share of it: 20 gives 17.5 and 10
  // gives 8.75, which `offsetHeight` reports as the whole numbers 17 and 9.
  expect(heights()).toEqual([9, 17, 35]);

  const chosen = series.map((bar, i) => ({ ...bar, selected: i === 1 }));
  expect(read(show("verticalBar", { ...chart, series: chosen }))).toContain("$20");
  // A column that isn't chosen has no `aria-selected` at all, rather than the value `false`.
  expect(findAll(".quorv-bar").map(({ ariaSelected }) => ariaSelected)).toEqual([null, "true", null]);
  expect(findAll('[class*="undefined"]')).toEqual([]);
});

test("several series are side by side, as high as their amounts without the sign", () => {
  // The outer list has an entry for each category, the inner one an entry for each series label.
  const series = [
    [
      { value: 40, mode: "In" },
      { value: -20, mode: "Out" },
    ],
  ];
  show("verticalBar", { type: "bar-chart", categories: ["Jan"], seriesLabels: ["In", "Out"], series });
  expect(heights()).toEqual([35, 17]);
  expect(findAll(".quorv-negative-bar")).toEqual([]);
});

test("pins show the latest three amounts, the newest first", () => {
  // The oldest amount, 1000, is left out and must not count for the scale either. The largest of
  // the other three, 80, gets 91%, so 60 gives 60 / 80 * 91 = 68.25 and -40 gives 45.5.
  const series = [1000, 80, -40, 60].map((value) => ({ value }));
  const card = show("pinChart", {
    type: "pin-chart",
    mode: "Out",
    categories: ["Jan", "Feb", "Mar", "Apr"],
    series,
  });
  expect(read(card)).toMatch(/Apr Mar Feb$/);
  expect(findAll(".quorv-pinGraph-bar").map(({ style }) => style.width)).toEqual(["68.25%", "45.5%", "91%"]);
});

test.each([
  ["verticalBar", "bar-chart", ".quorv-bar-wrapper"],
  ["horizontalBar", "bar-chart", ".quorv-chart-rect"],
  ["pinChart", "pin-chart", ".quorv-pinGraph-bar"],
  ["lineChart", "line-chart", ".quorv-line"],
])("a chart of %s is the same if its amounts are texts", (layout, type, part) => {
  const draw = (...values: unknown[]) => {
    const series = values.map((value, i) => ({ value, category: i + 1 }));
    show(layout, { type, categories: ["Jan", "Feb", "Mar"], seriesLabels: [], series });
    return findAll(part).map((bar) => [bar.style.cssText, bar.getAttribute("width"), bar.getAttribute("d")]);
  };
  // Without this check two empty drawings would count as equal below.
  expect(draw(1200.5, 3359, null)).not.toEqual([]);
  // Commas separate thousands, and a lone dash is drawn like a missing amount.
  expect(draw("1,200.50", "3,359", "-")).toEqual(draw(1200.5, 3359, null));
});

test("a ring is the same if its amounts are texts, and a column shows the text of the server", () => {
  const draw = (value: unknown) => {
    // The second slice is needed because a single one would fill the ring whatever its amount is.
    const slices = [{ value }, { value: 100 }];
    showCard({ teaserTemplate: "pie", teaserBlocks: [{ blockId: "chart1", type: "pie-chart", slices }] });
    return findAll(".quorv-arc path").map((slice) => slice.getAttribute("d"));
  };
  expect(draw("3,359")).toEqual(draw(3359));
  expect(read(show("verticalBar", { type: "bar-chart", series: [{ value: "3,359" }] }))).toContain("3,359");
});

test.each([
  ["horizontalBar", "bar-chart"],
  ["pinChart", "pin-chart"],
])("the months of %s may have a name for each language, and their date", (layout, type) => {
  const categories = [
    { he: "ינו׳", en: "Jan" },
    { value: "2026-02-28", label: { he: "פבר׳", en: "Feb" } },
  ];
  const chart = { type, categories, seriesLabels: ["In"], series: [{ value: 1 }, { value: 2 }] };
  // Pins put the newest month first, so both orders are accepted.
  expect(read(show(layout, chart))).toMatch(/(Jan Feb|Feb Jan)$/);
});
