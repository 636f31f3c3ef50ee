import type { ReportEventParams, StartConfig, Template } from "#core";
import type { BlockLayout, StoryScope, TableFormat } from "#processing";

/** The part of a story that blocks use. */
export interface StoryContext {
  readonly lang: string;
  /** The values for expressions of the story: variables, facts, named expressions. */
  readonly model: StoryScope;
  readonly skin: StorySkin;
  /** The size of the widgets in pixels, measured once before anything is drawn. */
  readonly size: { width: number; height: number };
  /** The ids for the reports of its blocks, if a widget has opened the story. */
  readonly reportIds?: ReportEventParams;
  /** The configuration of the widget that opened the story. */
  readonly startConfig?: StartConfig;
  getTemplate(id: string): Template;
}

/** The position of a block in the story, to replace the block. */
export interface BlockSlot {
  /** Replaces the block by one for other layout data. */
  redraw(layout: BlockLayout): void;
  /** Replaces the block by an error message, with a button to load its data again. */
  showFailure(onRetry: () => void): void;
}

export interface AccountRingOptions {
  /** With fewer accounts than this minimum, the arrows are invisible, over the neighbouring cards. */
  showArrows: boolean;
  minAccountsForDisplayingArrows: number;
  enableInfiniteCarousel: boolean;
  showIndexDots: boolean;
  /** "ltr" swaps the arrows. */
  nextArrowDir: string;
  isRightToLeft: boolean;
  /** The animation of the cards when all accounts are selected, and its options. */
  allAnimation: { type: string };
}

/** The part of the skin that stories and blocks use. */
export interface StorySkin {
  /** Called with the story, or with what else draws blocks. Only skins of hosts need it. */
  setStory?(story: object): void;
  registerBlocks(): void;
  /** The root element of the widgets. */
  getQuorvaneWrapper(element?: Element): HTMLElement | undefined;
  /** The formats of dates and amounts in tables, by template id. */
  getTablesFormat(): Record<string, TableFormat>;
  /**
   * The share of a block that must be in view before it animates, from 0 to 1. For charts it may depend on their type.
   */
  getBlockPercentInViewportToStartAnimate(blockType: string): number | Record<string, number>;
  /** Called before and after a dialog is drawn. A skin may draw it with an animation, and call back later. */
  beforeRender(dialog: object, draw: () => void): void;
  afterRender(dialog: { el?: HTMLElement; shouldShow(): boolean }, onEnd: () => void): void;
  /** Options of SVG charts. Each call returns a new object. */
  getDotsLineChartOptions(ratio?: number): object;
  getPieOptions(): object;
  /** The colours of slices for the selected tab above a ring. If empty, those of the options are used. */
  getPieGraphPalette?(tab?: unknown): readonly string[];
  /** The colours of the other slices */
  getPieGrayColors?(): readonly string[];
  getPinGraphChartOptions(): object;
  getColumnChartOptions(): object;
  getColumnChartMultiSeriesOptions(): object;
  getBarChartOptions(): object;
  /** The sizes of column charts whose version sets none. */
  getBarChartNewOptions(chartType: "vertical" | "multiVertical"): ColumnSizes;
  getHorizontalPinGraphChartOptions(): { maxWidthBarPercent: number };
  /** How the account cards move, and the classes for their colours. */
  getAccountSelectorConfig(): AccountRingOptions;
  getAccountSelectorPalette(): string[];
  /** The height of a pinned block that stays in view, in pixels. 0 means all of it. */
  getCollapseOptions(params: { type: string; height?: number }): { displayedHeight: number };
}

/** The sizes of a column chart. Most are shares of another size. */
export interface ColumnSizes {
  /** Of `defaultBarHeight` */
  height: number;
  /** Of the height of the widgets. Used if figures are shown beside the chart */
  heightWithStaticToolTip?: number;
  /** The minimum height of a column, as a share of the width of the widgets */
  minBarHeight: number;
  /** In px */
  defaultBarHeight?: number;
  /** Duration of the animation that counts up an amount, in ms */
  amountAnimationDuration?: number;
}

/** What a block passes to be pinned when the story scrolls past it. */
export interface CollapseParams {
  /** The frame of the block. */
  el: HTMLElement;
  type: string;
  uxCtrl: StorySkin;
  /** Aborted when the block ends. */
  signal?: AbortSignal;
  /** The element to pin, if not the whole container of the block. */
  fixedContainer?: HTMLElement;
  /** The height that stays in view, in pixels on a narrow phone. */
  height?: number;
  /** The elements that replace the pinned one: it stays only until the next block with such an element comes. */
  replacedBy?: string;
}

/** The part of a block that the helper uses, with optional callbacks. */
export interface CollapsibleBlock {
  readonly frameEl?: HTMLElement;
  onBeforeCollapsed?(container: HTMLElement): void;
  onCollapsed?(
    displayed: HTMLElement | undefined,
    displayedHeight: number,
    container: HTMLElement,
    collapsedHeight: number,
  ): void;
  onUnCollapsed?(displayed: HTMLElement | undefined): void;
}

/** Pins a block at the top of the story when it scrolls out of view. The skin decides which class does it. */
export interface CollapseHelper {
  /**
   * Pins or releases the block, depending on its position. Called after drawing, without animation, and for every
   * scroll event.
   */
  scrollEvent(
    block: CollapsibleBlock,
    displayed?: HTMLElement,
    skipAnimation?: unknown,
    onScroll?: (block: CollapsibleBlock, wrapper: HTMLElement, edgeAbove: number) => void,
  ): void;
  /** The lower edge of the blocks that are already pinned. */
  getHeightPrevFixedElements(): number;
}

/** Layout data after `prepareLayout`. */
export interface PreparedLayout extends BlockLayout {
  configObject?: unknown;
  /** The folder from which pictures load, and the one with the pictures that come with the library. */
  baseUrl?: string;
  localBaseUrl?: string;
  isFirstBlock?: boolean;
}
