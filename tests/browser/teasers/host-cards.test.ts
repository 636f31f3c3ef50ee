/*
 * Checks what a host can change about teaser cards: the config or class of a block type, the
 * templates of charts, a whole layout and the wrapper around a card. A test first registers its
 * own version through `registerBlock` or `registerTemplates`, then draws a card and reads the
 * page. The sample blocks are shared by the tests, so a variant is made as a copy.
 */
import { beforeEach, expect, test } from "vitest";
import { html, registerTemplates } from "#core";
import {
  EntityRings,
  setUpTeasers,
  type TeaserBlock,
  type TeaserBlockRegistration,
  teaserBlocks,
} from "#teasers";
import { find, findAll, read, showCard, text, widgetEvent } from "./show-card";

// The table below replaces registrations in the shared `teaserBlocks`, so the set-up runs again
// before each test.
beforeEach(() => {
  setUpTeasers();
});

const points = [100, 200, 400].map((value, i) => ({ value, label: `$${value}`, category: i, mode: "In" }));
const categories = ["Jan", "Feb", "Mar"];
const chart = (type: string, more: object = {}): TeaserBlock => ({
  blockId: "chart",
  type,
  series: points,
  categories,
  ...more,
});
/**
 * A point names its category by number, and the line chart finds the month by the `value` of the
 * category: 1 leads to `Feb`.
 */
const line = chart("line-chart", {
  categories: points.map(({ category: value }, i) => ({ value, label: categories[i] })),
});
/**
 * The block's type is `bar-chart`, yet the palette it is drawn with is the one registered as
 * `multiVertical-bar-chart`.
 */
const pairs = chart("bar-chart", { direction: "horizontal", seriesLabels: ["In"], series: [points] });
const entities = {
  blockId: "entity-selector1",
  type: "entity-selector",
  options: [{ text: "A" }, { text: "B" }],
};

/**
 * Overrides the settings of the rings alone: one ring for the two entities, laid out from right to
 * left.
 */
class OneRing extends EntityRings {
  override getEntitySelectorConfigs() {
    return { entitiesToDisplay: 1, entityDirectionRtl: true };
  }
}

/**
 * Returns a function, because the style can be read only once the card has been drawn.
 */
const colorOf = (selector: string, property: "fill" | "stroke") => () =>
  getComputedStyle(find(selector))[property];
/**
 * Written the way computed styles give a colour, so it can be compared as it is.
 */
const own = "rgb(1, 2, 3)";

// The empty config of the pin chart must leave the defaults in force: 400 gets 91%, 200 gets 45.5%
// and 100 gets 22.75%.
test.each<[string, TeaserBlockRegistration, layout: string, TeaserBlock, () => unknown, unknown]>([
  [
    "line-chart",
    { defaultConfig: { lineChartPalette: [own] } },
    "lineChart",
    line,
    colorOf(".quorv-line", "stroke"),
    own,
  ],
  [
    "multiVertical-bar-chart",
    { defaultConfig: { barGraphPalette: [own] } },
    "horizontalBar",
    pairs,
    colorOf(".quorv-chart-rect", "fill"),
    own,
  ],
  [
    "pin-chart",
    { defaultConfig: {} },
    "pinChart",
    chart("pin-chart"),
    () => findAll(".quorv-pinGraph-bar").map(({ style }) => style.width),
    ["91%", "45.5%", "22.75%"],
  ],
  [
    "entity-selector",
    { blockClass: OneRing },
    "entitySelector",
    entities,
    () => [
      findAll(".quorv-partial-circle").length,
      getComputedStyle(find(".quorv-entity-container")).direction,
    ],
    [1, "rtl"],
  ],
])(
  "a card shows what a host registers for %s: %o",
  (type, registration, teaserTemplate, block, shown, expected) => {
    teaserBlocks.registerBlock(type, registration);
    showCard({ teaserTemplate, teaserBlocks: [block] });
    expect(shown()).toEqual(expected);
  },
);

test("the bars of the one layout that only hosts have are horizontal", () => {
  // The block is drawn into the element whose id is that of the insight followed by that of the
  // block.
  registerTemplates({
    columnHorizontalBoxTeaser: ({ insightId }) => html`<div><div id="${insightId}_chart"></div></div>`,
  });
  // Without its own direction the block can get the horizontal bars only from the layout.
  const block = { ...pairs, direction: undefined };
  showCard({ teaserTemplate: "columnHorizontalBoxTeaser", teaserBlocks: [block] });
  expect(findAll(".quorv-chart-rect")).toHaveLength(3);
});

test("the templates of a host's charts leave amounts and dates to the blocks", () => {
  // The elements for date and amount are empty here, so any text that the checks read was filled
  // in by the block.
  const row = () => html`
    <div class="quorv-pinGraph-raw"><span class="quorv-date-txt"></span><i class="quorv-pinGraph-bar"></i></div>`;
  registerTemplates({
    "block-pure-pinGraph-chart": ({ series }) =>
      html`<div class="pstory-block-frame">${series.map(row)}</div>`,
    "block-pure-bar-chart": () =>
      html`<div class="pstory-block-frame"><b class="quorv-month-amount"></b></div>`,
  });
  // With four months the oldest, `Dec`, has to be left out although the template may draw a row
  // for it.
  const four = { series: [points[0], ...points], categories: ["Dec", ...categories] };
  expect(read(showCard({ teaserTemplate: "pinChart", teaserBlocks: [chart("pin-chart", four)] }))).toBe(
    "Mar Feb Jan",
  );
  expect(read(showCard({ teaserTemplate: "verticalBar", teaserBlocks: [chart("bar-chart")] }))).toBe("$400");
});

test("a host's own layout may hold only a drawing, and its wrapper no inner element", () => {
  registerTemplates({
    bank: () => html`<div class="quorv-teaser-template"><div class="teaser-body"><svg></svg></div></div>`,
    // This wrapper puts the content straight into the card, without a
    // `.quorv-teaser-template-inner`, and a click must still reach the host once.
    teaserWrapperPartial2: ({ content }) =>
      html`<div class="quorv-teaser-template quorv-teaser-template2">${content}</div>`,
  });
  showCard({ teaserTemplate: "bank", teaserBlocks: [] });
  expect(find("svg").checkVisibility()).toBe(true);
  showCard({ teaserTemplate: "doubleBox2", teaserBlocks: [text("box-value1", "$900")] }).click();
  expect(widgetEvent).toHaveBeenCalledOnce();
});
