/*
 * Checks the layout of cards by measuring them in the browser: which column a figure gets, whether
 * amounts stay in one line, and whether what is beside them keeps some room. The helper show
 * starts a list with one card, and distance compares the left edge of a part with that of the
 * title. Tests for small phones first set the screen and device, then show the card, then narrow
 * the main element to 320 px and measure last, because sizes depend on all of these.
 */
import { expect, onTestFinished, test } from "vitest";
import { browserDetector } from "#core";
import { Block, type TeaserBlock, teaserBlocks } from "#teasers";
import { find, findAll } from "../read-page";
import { useScreen } from "../use-screen";
import { insight, start } from "./show-list";

class Chart extends Block {
  override getHtmlTemplateId() {
    return undefined;
  }
  override render(element: HTMLElement) {
    // The empty div has no content that could widen the column, so its place comes from the layout
    // alone.
    element.innerHTML = "<div></div>";
  }
}

const text = (blockId: string, text: string) => ({ blockId, type: "text", text });
const box = [text("box-label", "This month"), text("box-value", "$1,234,567.80")];

/** The distance of a part from the edge of the card's text, in pixels. */
function distance(blockId: string) {
  // Both edges are taken from the content of the block, so 0 means that the part begins exactly
  // below the title.
  const [part, title] = [blockId, "title"].map((id) =>
    find(`[data-quorv-block-id="${id}"] .pstory-block-content`),
  );
  return Math.round(Number(part?.getBoundingClientRect().left) - Number(title?.getBoundingClientRect().left));
}

function show(teaserTemplate: string, teaserBlocks: TeaserBlock[]) {
  // The title is added to every card made here, because distance measures from it.
  const blocks = [text("title", "Groceries"), ...teaserBlocks];
  start({ payload: [insight(1, { teaserTemplate, teaserBlocks: blocks })] });
}

// The chart, image or first figure is left out of the blocks, so its column must not stay behind
// as an empty gap.
test.each([
  ["verticalBarAndBox", box, "box-value"],
  ["horizontalBarAndBox", box, "box-value"],
  ["imageAndBox", box, "box-value"],
  ["doubleBox", [text("box-value2", "$12")], "box-value2"],
])("an amount of %s has the whole row if there is nothing beside it", (layout, blocks, figure) => {
  show(layout, blocks);
  expect(distance(figure)).toBe(0);
});

test("a chart keeps its column, and gets narrower before the figure beside it is wrapped", () => {
  teaserBlocks.registerBlock("chart", { blockClass: Chart });
  show("horizontalBarAndBox", [{ blockId: "chart", type: "chart" }, ...box]);
  // More than 100 px from the edge means that the chart still has its column, and a height below
  // 40 px that the figure has not been wrapped. Both have to hold, since either is easy to reach
  // by giving up the other.
  expect(distance("box-value")).toBeGreaterThan(100);
  const { height } = find(".quorv-percent-small").getBoundingClientRect();
  expect(height).toBeLessThan(40);
});

async function useSmallPhone(textSize: number) {
  await useScreen(320, 700, textSize);
  browserDetector.setDeviceType("quorv-mobile");
  // The device type is kept outside the card and would change the layout of later tests.
  onTestFinished(() => browserDetector.setDeviceType(null));
}

test("large text breaks no word of a title on a small phone", async () => {
  await useSmallPhone(32);
  show("simpleText", [text("title", "Subscriptions")]);
  find("main").style.width = "320px";
  // Two lines of 32 px text take at least 64 px if lines are no lower than the text, so a smaller
  // height means that the long word is in one piece.
  expect(find(".quorv-insight-title-text").offsetHeight).toBeLessThan(64);
});

const months = {
  blockId: "chart",
  type: "bar-chart",
  categories: ["September", "October"],
  seriesLabels: [],
  series: [{ value: 10 }, { value: 20 }],
};
/**
 * A data URL without content needs no server; the cases measure the slot of the picture, not what
 * it shows.
 */
const picture = { blockId: "main-image", type: "image", url: "data:," };
const transaction = { blockId: "txList", type: "tranList", cols: ["amount"], rows: [["-$1,234,567.89"]] };
const question = { ...transaction, blockId: "transactionDisplay" };

test.each([
  ["horizontalBarAndBox", "$1,250.00", 16, months, ".quorv-chart-rect"],
  ["horizontalBarAndBox", "-£12,345", 16, months, ".quorv-chart-rect"],
  ["horizontalBarAndBox", "1 250,00 €", 16, months, ".quorv-chart-rect"],
  ["horizontalBarAndBox", "-$1,234,567.89", 32, months, ".quorv-chart-rect"],
  ["verticalBarAndBox", "$1,250.00", 16, { ...months, seriesLabels: undefined }, ".quorv-bars-wrapper"],
  ["verticalBarAndBox", "-$1,234,567.89", 32, { ...months, seriesLabels: undefined }, ".quorv-bars-wrapper"],
  ["imageAndBox", "-$1,234,567.89", 32, picture, '[data-quorv-block-id="main-image"]'],
  ["txList", "-$1,234,567.89", 32, transaction, ".quorv-amount-container"],
  ["transactionFeedback", "-$1,234,567.89", 32, question, ".quorv-feedback-question"],
])(
  "on a small phone a card of %s shows all of %s in one line, in text of %i px, and what is beside it",
  async (layout, amount, textSize, block, beside) => {
    await useSmallPhone(textSize);
    show(layout, [block, text("box-label", "Kept"), text("box-value", amount)]);
    find("main").style.width = "320px";
    // A range measures the text itself. The box of the element could end inside the card while its
    // text runs out of it.
    const shown = document.createRange();
    const figure = document.querySelector('[data-quorv-block-id="box-value"]');
    // Cards of transactions have no block "box-value"; there the amount is part of the row, so the
    // range falls back to that element.
    shown.selectNodeContents(figure ?? find(".quorv-amount-container, .quorv-transaction-amount"));
    const body = find(".teaser-body, .quorv-feedback-transaction");
    const { right, height } = shown.getBoundingClientRect();
    expect(right).toBeLessThanOrEqual(body.getBoundingClientRect().right);
    // One line has to stay below twice the text size: 32 px for text of 16, and 64 px for text of
    // 32.
    expect(height).toBeLessThan(2 * textSize);
    // The selector may match several parts, such as the bars of a chart, and short ones are fine.
    // It is enough that the widest has more than 30 px, so that the amount has not squeezed out
    // its neighbour.
    expect(Math.max(...findAll(beside).map((part) => part.getBoundingClientRect().width))).toBeGreaterThan(
      30,
    );
  },
);

test.each(["-$1,234,567.89", "1 234 567,90 €"])(
  "a narrower card of a carousel shows all of %s too",
  async (amount) => {
    await useSmallPhone(32);
    const card = { teaserTemplate: "doubleBox", teaserBlocks: [text("box-value1", amount)] };
    // Two cards are needed for a carousel in which the card measured here is narrower than the
    // screen.
    start({ widgetType: "teaser-widget-carousel", payload: [insight(1, card), insight(2, card)] });
    find("main").style.width = "320px";
    const shown = document.createRange();
    shown.selectNodeContents(find(".quorv-double-box-value"));
    const { right } = find(".teaser-body").getBoundingClientRect();
    expect(shown.getBoundingClientRect().right).toBeLessThanOrEqual(right);
  },
);

test("the amount of the chosen column stays in one line, also beside another figure", async () => {
  await useSmallPhone(16);
  // The chosen column shows its label as an amount above the chart, and the spaces inside "1
  // 250,00 €" are places where it could wrap.
  const series = [{ value: 10 }, { value: 20, label: "1 250,00 €", selected: true }];
  show("verticalBarAndBox", [{ ...months, seriesLabels: undefined, series }, text("box-value", "$155")]);
  find("main").style.width = "320px";
  expect(find(".quorv-month-amount").offsetHeight).toBeLessThan(32);
});

test.each(["$123,456,789,012.00", "2026-05-18"])(
  "figures such as %s that are too wide for one row begin at the same edge",
  async (figure) => {
    await useSmallPhone(16);
    show("doubleBox", [text("box-value1", figure), text("box-value2", figure)]);
    find("main").style.width = "320px";
    // The two figures can't share a row at this width, so the second moves below the first. Both
    // must then start at the edge of the title, without the indent that a second column would
    // have.
    expect([distance("box-value1"), distance("box-value2")]).toEqual([0, 0]);
  },
);

test.each([1, 2])("of %i budgets the name and the amount are in the middle below each ring", (count) => {
  const options = Array(count).fill({ text: "Groceries", text2: "$5 left" });
  show("entitySelector", [{ blockId: "entity-selector1", type: "entity-selector", options }]);
  const middles = (selector: string) =>
    findAll(selector).map((part) => {
      const { left, right } = part.getBoundingClientRect();
      // Rounding to whole pixels allows for fractions in the layout: edges at 10 and 51 give 30.5,
      // which becomes 31.
      return Math.round((left + right) / 2);
    });
  // Comparing whole lists also checks the number: with two budgets there must be two names for two
  // rings, in the same order.
  expect(middles(".entity-text")).toEqual(middles(".quorv-entity"));
  expect(middles(".entity-text2")).toEqual(middles(".quorv-entity"));
});
