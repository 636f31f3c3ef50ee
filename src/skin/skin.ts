import {
  browserDetector,
  isInEditor,
  type SkinController,
  scaleBlockPart,
  scalePinnedBlock,
  settings,
} from "#core";
import { getTablesFormat } from "#processing";
import { type BlockTable, blockFactory, blocksInForce, type StorySkin } from "#story";
import * as accountSelectorOptions from "./account-selector-options";
import { registerStoryHelpers } from "./chart-helpers";
import * as columnOptions from "./column-options";
import * as drawingOptions from "./drawing-options";
import * as hostExtras from "./host-extras";
import * as layoutOptions from "./layout-options";
import { registerWidgetTable, widgets } from "./widgets";

/** A class whose instances have the given methods. */
function mixin<Operations extends object>(operations: Operations) {
  class Base {}
  Object.assign(Base.prototype, operations);
  return Base as new () => Operations;
}

/** All options that blocks read from a skin. */
const Options = mixin({
  ...accountSelectorOptions,
  ...drawingOptions,
  ...columnOptions,
  ...layoutOptions,
  ...hostExtras,
  getTablesFormat,
});

const findRoot = (element?: Element | null) =>
  element?.closest<HTMLElement>("#quorv-responsive-container") ??
  document.querySelector<HTMLElement>("#quorv-responsive-container") ??
  undefined;

const widthOf = (root?: Element) => root?.getBoundingClientRect().width ?? 0;

/** How many pixels of a pinned block stay in view on a narrow phone; undefined if all of it does. */
const pinnedHeights: Readonly<Record<string, number | undefined>> = {
  "account-selector": 0,
  "entity-selector": 0,
  "pie-chart": 63,
  calendar: 0,
};

/**
 * The skin in force: which class draws which widget and which block, and the options that blocks ask for. Each start of
 * the library has its own, which knows the root of its widgets.
 */
export class Skin extends Options implements SkinController, StorySkin {
  protected readonly widgets = widgets;
  /** The classes and versions that this skin uses instead of those that the families of blocks name. */
  protected readonly blocks: BlockTable = {};
  /** For skins of hosts: the last story or widget that asked for blocks. */
  story?: unknown;
  private root?: HTMLElement;

  /** Each new skin writes the settings that depend on the device, over those of the server. */
  constructor() {
    super();
    const isPhone = this.getMode() === "mobile";
    settings.setConfig({
      showTitle: true,
      showLoadingAnimation: true,
      showFeedback: true,
      enableNotifyEvents: true,
      supportCollapse: isPhone && !isInEditor(),
      accountSelectorCollapse: isPhone,
      monthPickerCollapse: isPhone,
      pieChartCollapse: isPhone,
      calendarCollapse: false,
      ...(isPhone && { entitySelectorCollapse: true }),
    });
  }

  registerWidgets() {
    this.registerDefaultWidgets();
  }

  registerBlocks() {
    this.registerDefaultBlocks();
    this.registerDefaultChartHeplers();
  }

  // Skins of hosts override these, or call them and then register their own classes.

  registerDefaultWidgets() {
    registerWidgetTable(this.widgets);
  }

  registerDefaultBlocks() {
    blockFactory.registerTable(blocksInForce);
    blockFactory.registerTable(this.blocks);
  }

  registerDefaultChartHeplers() {
    registerStoryHelpers();
  }

  setStory(story: unknown) {
    this.story = story;
  }

  /** The class of device: "mobile", "tablet" or "desktop". */
  getMode() {
    return browserDetector.getBrowserData().deviceType.replace(/^.*?-/, "");
  }

  setQuorvaneWrapper(root?: HTMLElement) {
    this.root = root;
  }

  /** The root of the widgets. Without a start of its own the skin finds the one around an element, or the page's. */
  getQuorvaneWrapper(element?: Element) {
    return this.root ?? findRoot(element);
  }

  getValueByScreenWidth(value: number) {
    return scaleBlockPart(value, widthOf(this.getQuorvaneWrapper()));
  }

  getCollapseOptions({ type, height }: { type: string; height?: number }) {
    const displayedHeight = scalePinnedBlock(
      height || (pinnedHeights[type] ?? 50),
      widthOf(this.getQuorvaneWrapper()),
    );
    return { displayedHeight };
  }

  // Some callers have no start, and so no skin of their own.
  static readonly getAccessibilityFontSizes = layoutOptions.getAccessibilityFontSizes;
  static readonly getValueByScreenWidth = (value: number) => scaleBlockPart(value, widthOf(findRoot()));
}
