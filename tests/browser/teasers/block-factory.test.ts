/*
 * Checks which class and which default configuration the factory picks for a block when one type
 * is registered several times. Each case makes a fresh factory with the same registrations, asks
 * for one block and compares its constructor and defaultConfig. The order of registration matters,
 * since a later class replaces an earlier one of the same kind.
 */
import { expect, test } from "vitest";
import { Block, type BlockOwner, TeaserBlockFactory } from "#teasers";

class Plain extends Block {
  override getHtmlTemplateId() {
    return undefined;
  }
}
class Bold extends Plain {}
class Wide extends Plain {}

const card: BlockOwner = { config: {}, actionsMap: [], notifyEvent() {} };
const colors = { bar: "teal" };

/** The class and configuration of the block that a factory with these registrations makes. */
function make(block: object, story?: object) {
  const factory = new TeaserBlockFactory();
  factory.registerBlock("bar-chart", { defaultConfig: {} });
  factory.registerBlock("bar-chart", { blockClass: Bold, defaultConfig: colors });
  // Without a CSS class or width this becomes the general class for bars in place of Bold. It
  // brings no configuration, so the colors registered before it stay in use.
  factory.registerBlock("bar-chart", { blockClass: Plain });
  factory.registerBlock("bar-chart", { blockClass: Bold, class: "bold", widthMode: "wide" });
  factory.registerBlock("bar-chart", { blockClass: Wide, widthMode: "wide" });
  // Used for a bar chart that lies and has seriesLabels, even an empty list. It inherits no colors
  // from "bar-chart".
  factory.registerBlock("multiVertical-bar-chart", { blockClass: Wide });
  factory.registerBlock("image", { blockClass: undefined, defaultConfig: colors });
  factory.registerBlock("pie", { blockClass: Bold, class: "bold" });
  const made = factory.createBlock(
    card,
    { blockId: "chart", type: "bar-chart", ...block },
    story && { config: story },
  );
  return [made?.constructor, (made as Block | undefined)?.defaultConfig];
}

test.each([
  ["by the latest class, with the configuration of an earlier registration", {}, undefined, [Plain, colors]],
  ["by no class that is kept for a CSS class", { type: "pie", class: "bold" }, undefined, []],
  ["by no class that the library lacks", { type: "image" }, undefined, []],
  ["as grouped bars, when they lie", { direction: "horizontal", seriesLabels: [] }, undefined, [Wide]],
  ["as single bars, when they lie", { direction: "horizontal" }, undefined, [Plain, colors]],
  ["in a story by the class of its width", {}, { widthMode: "wide" }, [Wide, colors]],
  [
    "in a story first by the class of the CSS class",
    { class: "bold" },
    { widthMode: "wide" },
    [Bold, colors],
  ],
  ["in a story by no other, when that is unknown", { class: "odd" }, { widthMode: "wide" }, [Plain, colors]],
])("a block is drawn %s", (_title, block, story, expected) => {
  // A shorter list stands for undefined: [] means that no block is made, and [Wide] that it has no
  // configuration. toBe compares identity, so the block must hold the registered object itself.
  const [madeBy, configuration] = make(block, story);
  expect(madeBy).toBe(expected[0]);
  expect(configuration).toBe(expected[1]);
});
