import { expect, test } from "vitest";
import { Block, type TeaserBlock, teaserBlocks } from "#teasers";
import { find, findAll } from "../read-page";
import { insight, start } from "./show-list";

class Chart extends Block {
  override getHtmlTemplateId() {
    return undefined;
  }
  override render(element: HTMLElement) {
    element.innerHTML = "<div></div>";
  }
}

const text = (blockId: string, text: string) => ({ blockId, type: "text", text });
const box = [text("box-label", "This month"), text("box-value", "$1,234,567.80")];

/** The distance of a part from the edge of the card's text, in pixels. */
function distance(blockId: string) {
  const [part, title] = [blockId, "title"].map((id) =>
    find(`[data-quorv-block-id="${id}"] .pstory-block-content`),
  );
  return Math.round(Number(part?.getBoundingClientRect().left) - Number(title?.getBoundingClientRect().left));
}

function show(teaserTemplate: string, teaserBlocks: TeaserBlock[]) {
  const blocks = [text("title", "Groceries"), ...teaserBlocks];
  start({ payload: [insight(1, { teaserTemplate, teaserBlocks: blocks })] });
}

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
  expect(distance("box-value")).toBeGreaterThan(100);
  const { height } = find(".quorv-percent-small").getBoundingClientRect();
  expect(height).toBeLessThan(40);
});

test("figures that are too wide for one row begin at the same edge", () => {
  show("doubleBox", [text("box-value1", "$123,456,789,012.00"), text("box-value2", "$123,456,789,012.00")]);
  expect([distance("box-value1"), distance("box-value2")]).toEqual([0, 0]);
});

test.each([1, 2])("of %i budgets the name and the amount are in the middle below each ring", (count) => {
  const options = Array(count).fill({ text: "Groceries", text2: "$5 left" });
  show("entitySelector", [{ blockId: "entity-selector1", type: "entity-selector", options }]);
  const middles = (selector: string) =>
    findAll(selector).map((part) => {
      const { left, right } = part.getBoundingClientRect();
      return Math.round((left + right) / 2);
    });
  expect(middles(".entity-text")).toEqual(middles(".quorv-entity"));
  expect(middles(".entity-text2")).toEqual(middles(".quorv-entity"));
});
