import { afterEach, expect, onTestFinished, test, vi } from "vitest";
import { browserDetector, chartHelperFactory, logger, quorvane, settings } from "#core";
import { BaseSkin, Skin } from "#skin";
import { blockClasses, blockFactory } from "#story";
import { openStory } from "../open-story";

afterEach(() => {
  browserDetector.setDeviceType(null);
  quorvane.config.quorvEBMode = undefined;
  document.body.innerHTML = "";
});

const collapsing = () =>
  ["supportCollapse", "monthPickerCollapse", "calendarCollapse"].map((key) => settings.getConfig(key));

test("blocks are pinned on phones only, and not in the editor", () => {
  browserDetector.setDeviceType("quorv-mobile");
  new Skin();
  expect(collapsing()).toEqual([true, true, false]);
  quorvane.config.quorvEBMode = true;
  new Skin();
  expect(collapsing()).toEqual([false, true, false]);
  browserDetector.setDeviceType("quorv-tablet");
  new Skin();
  expect(collapsing()).toEqual([false, false, false]);
});

test("sizes follow the widgets of this start, not others in the page", () => {
  document.body.innerHTML = [300, 400]
    .map((width) => `<div id="quorv-responsive-container" style="width: ${width}px"></div>`)
    .join("");
  const skin = new Skin();
  const sizes = () => [skin.getValueByScreenWidth(100), skin.getCollapseOptions({ type: "pie-chart" })];
  expect(sizes()).toEqual([100, { displayedHeight: 63 }]);
  skin.setQuorvaneWrapper(document.body.lastElementChild as HTMLElement);
  expect(sizes()).toEqual([123, { displayedHeight: 63 * 1.23 }]);
  expect(skin.getCollapseOptions({ type: "calendar" })).toEqual({ displayedHeight: 0 });
  expect(Skin.getValueByScreenWidth(100)).toBe(100);
});

test("changed options do not affect other callers", () => {
  const skin = new Skin();
  Object.assign(skin.getAccountSelectorConfig().allAnimation, { type: "none" });
  Object.assign(skin.getBlockPercentInViewportToStartAnimate("bar-chart"), { vertical: 1 });
  expect(new BaseSkin().getAccountSelectorConfig().allAnimation).toEqual({ type: "fadingSlidingOut" });
  expect(skin.getBlockPercentInViewportToStartAnimate("bar-chart")).toMatchObject({ vertical: 0.7 });
  expect(skin.getBlockPercentInViewportToStartAnimate("map")).toBe(1);
});

test("the earliest skin has colours for rings, and all skins write the names of series", () => {
  expect(new BaseSkin().getPieGraphPalette()).toHaveLength(5);
  const nameOf = (labels?: string[]) =>
    new Skin().getBarChartMultiSeriesLabels(labels).call({ index: 1, name: "out" });
  expect([nameOf(["In", "<b>Out</b>"]), nameOf([]), nameOf()]).toEqual([
    '<span class="out"><b>Out</b></span>',
    "",
    "",
  ]);
});

test("each block is drawn by the current version, whatever skin another story had", () => {
  const { story } = openStory([{ id: "d", blocks: [] }]);
  const nameOf = ([type, subType]: readonly [string, string?]) => {
    const block = blockFactory.createBlock(story.blockSessionManager, { type, subType }, story);
    return Object.keys(blockClasses).find((name) => blockClasses[name] === block.constructor);
  };
  const blocks = [
    ["buttons"],
    ["buttons", "unknown"],
    ["buttons", "radio-button"],
    ["buttons", "detailedLink"],
    ["tranList", "feedback"],
    ["textboxes"],
    ["table"],
  ] as const;
  const inForce = [
    "NewButtonsBlock",
    "NewButtonsBlock",
    "RadioButtonRB4",
    "triviaButtonsLNK5",
    "TransactionListBlockTL1",
    "TextBoxesBX1",
    "TableBlockProduct",
  ];
  expect(blocks.map(nameOf)).toEqual(inForce);
  new BaseSkin().registerBlocks();
  expect(nameOf(["buttons", "radio-button"])).toBe("ButtonsBlock");
  new Skin().registerBlocks();
  expect(blocks.map(nameOf)).toEqual(inForce);
});

test("what a host has replaced on the page is used from the next story on", () => {
  class BankSkin extends Skin {}
  class BankHelper {}
  const { story } = (globalThis as unknown as { Quorvane: { story: Record<string, unknown> } }).Quorvane;
  const { skinController, CollapseHelperZEV } = story;
  onTestFinished(() => void Object.assign(story, { skinController, CollapseHelperZEV }));
  Object.assign(story, { skinController: BankSkin, CollapseHelperZEV: BankHelper });
  expect(openStory([{ id: "d", blocks: [] }]).story.uxCtrl).toBeInstanceOf(BankSkin);
  expect(chartHelperFactory.generateHelperClazz("collapseHelper", {})).toBeInstanceOf(BankHelper);
});

test("for a type of block without its class, the log names the class", () => {
  const { story } = openStory([{ id: "d", blocks: [] }]);
  blockFactory.registerBlock("ticker", { blockClass: "TickerBlock" });
  const log = vi.spyOn(logger, "debug");
  expect(() => blockFactory.createBlock(story.blockSessionManager, { type: "ticker" }, story)).toThrow();
  expect(log).toHaveBeenCalledWith("Invalid block type 'ticker': there is no class TickerBlock");
});
