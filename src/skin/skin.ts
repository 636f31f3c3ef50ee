import {
  browserDetector,
  chartHelperFactory,
  type HelperRegistration,
  isInEditor,
  published,
  type SkinController,
  scaleBlockPart,
  scalePinnedBlock,
  settings,
  type WidgetClass,
  widgetFactory,
} from "#core";
import { getTablesFormat } from "#processing";
import {
  type BlockRegistration,
  type BlockTable,
  blockFactory,
  blockMapping,
  defaultBlocks,
  type StorySkin,
} from "#story";
import * as accountSelectorOptions from "./account-selector-options";
import { storyHelpers } from "./chart-helpers";
import * as columnOptions from "./column-options";
import * as drawingOptions from "./drawing-options";
import * as hostExtras from "./host-extras";
import * as layoutOptions from "./layout-options";
import { widgets } from "./widgets";

/** A base class with the given methods. */
function mixin<Operations extends object>(operations: Operations) {
  class Base {}
  Object.assign(Base.prototype, operations);
  return Base as new () => Operations;
}

/** All options that blocks read from the skin. */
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

/**
 * How much of a pinned block stays in view, in pixels on a narrow phone. 0 means all of it. Types that are not listed
 * have 50.
 */
const pinnedHeights: Readonly<Record<string, number>> = {
  "account-selector": 0,
  "entity-selector": 0,
  "pie-chart": 63,
  calendar: 0,
};

/**
 * Decides which class draws which widget and block, and has the options of blocks. Each start creates a skin of its
 * own, which knows the root element of its widgets.
 */
export class Skin extends Options implements SkinController, StorySkin {
  protected readonly widgets = widgets;
  /** Classes and versions that differ from the defaults of the families of blocks. */
  protected readonly blocks: BlockTable = {};
  /** The last story or widget that called `registerBlocks`. Only skins of hosts read it. */
  story?: unknown;
  private root?: HTMLElement;

  /** Changes the settings that depend on the device. They override those of the server. */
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

  // Skins of hosts override these methods, or call them and then register their own classes.

  registerDefaultWidgets() {
    for (const [type, choice] of Object.entries(this.widgets)) {
      const widgetClass = typeof choice === "string" ? (published.UI[choice] as WidgetClass) : choice;
      widgetFactory.registerWidget(type, { widgetClass });
    }
  }

  registerDefaultBlocks() {
    this.registerTable(defaultBlocks);
    this.registerTable(this.blocks);
  }

  private registerTable(table: BlockTable) {
    for (const [type, choice] of Object.entries(table)) {
      if (typeof choice === "object") {
        for (const [subType, version] of Object.entries(choice))
          this.registerBlock(type, { version, subType });
      } else if (typeof choice === "string" && choice in Object(blockMapping[type])) {
        this.registerBlock(type, { version: choice });
      } else {
        this.registerBlock(type, { blockClass: choice });
      }
    }
  }

  registerDefaultChartHeplers() {
    for (const [type, helperClass] of Object.entries(storyHelpers())) {
      this.registerChartHelper(type, { helperClass });
    }
  }

  registerBlock(type: string, registration: BlockRegistration) {
    blockFactory.registerBlock(type, registration);
  }

  registerChartHelper(type: string, registration: HelperRegistration) {
    chartHelperFactory.registerChartHelper(type, registration);
  }

  /** Called before and after a dialog is drawn. Hosts may replace them, for example to fade it in. */
  beforeRender(_dialog: unknown, draw: () => void) {
    draw();
  }

  afterRender(dialog: { el?: HTMLElement; shouldShow(): boolean }, onEnd?: () => void) {
    if (dialog.el && dialog.shouldShow())
      Object.assign(dialog.el.style, { visibility: "visible", opacity: "1" });
    onEnd?.();
  }

  setStory(story: unknown) {
    this.story = story;
  }

  /** The type of the device: "mobile", "tablet" or "desktop". */
  getMode() {
    return browserDetector.getBrowserData().deviceType.replace(/^.*?-/, "");
  }

  setQuorvaneWrapper(root?: HTMLElement) {
    this.root = root;
  }

  /**
   * The root element of the widgets. A skin that no start has created searches it around the given element, or on the
   * page.
   */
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

  // For callers without an instance.
  static readonly getAccessibilityFontSizes = layoutOptions.getAccessibilityFontSizes;
  static readonly getValueByScreenWidth = (value: number) => scaleBlockPart(value, widthOf(findRoot()));
}
