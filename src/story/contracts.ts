import type { ReportEventParams, StartConfig, Template } from "#core";
import type { BlockLayout, StoryScope, TableFormat } from "#processing";

/** What a block may know of its story. */
export interface StoryContext {
  readonly lang: string;
  /** The names that expressions of the story can use: variables, facts, named expressions. */
  readonly model: StoryScope;
  readonly uxCtrl: StorySkin;
  /** The size of the widgets in pixels, read once before anything is drawn. */
  readonly room: { width: number; height: number };
  /** The ids that reports of its blocks have, if a widget has opened the story. */
  readonly reportIds?: ReportEventParams;
  /** What the widget that opened the story was started with. */
  readonly startConfig?: StartConfig;
  getTemplate(id: string): Template;
}

/** A block that can be replaced where it stands in the story. */
export interface BlockSlot {
  /** Makes the block anew from other layout data, and draws it there. */
  redraw(layout: BlockLayout): void;
  /** Says instead of the block that its data did not come, and offers another try. */
  showFailure(onRetry: () => void): void;
}

export interface AccountRingOptions {
  /** Arrows are drawn from so many accounts on; below, they lie unseen over the neighbours. */
  showArrows: boolean;
  minAccountsForDisplayingArrows: number;
  enableInfiniteCarousel: boolean;
  showIndexDots: boolean;
  /** "ltr" turns the arrows round. */
  nextArrowDir: string;
  isRightToLeft: boolean;
  /** What the cards do when all accounts are meant, by the name of the animation, and its options. */
  allAnimation: { type: string };
}

/** What a story and its blocks ask of the skin in force. */
export interface StorySkin {
  /** Gets what draws blocks without a story, for skins of hosts that want to know. */
  setStory?(story: object): void;
  registerBlocks(): void;
  /** The element that holds the widget, and scrolls. */
  getQuorvaneWrapper(element?: Element): HTMLElement | undefined;
  /** How dates and amounts are written in tables, by the id of their template. */
  getTablesFormat(): Record<string, TableFormat>;
  /** How much of a block must be in view before it animates, from 0 to 1; for charts by kind of chart. */
  getBlockPercentInViewportToStartAnimate(blockType: string): number | Record<string, number>;
  /** Steps around the drawing of a dialog: a skin may let it appear in its own way, and later than it is called. */
  beforeRender(dialog: object, draw: () => void): void;
  afterRender(dialog: { el?: HTMLElement; shouldShow(): boolean }, onEnd: () => void): void;
  /** Sizes and features of drawn charts. Each answer is a new object. */
  getDotsLineChartOptions(): object;
  getPieOptions(): object;
  /** The colours of slices for the chosen tab above a ring, or for its flow. If empty, those of the options are used. */
  getPieGraphPalette?(tab?: unknown): readonly string[];
  getPinGraphChartOptions(): object;
  getColumnChartOptions(): object;
  getColumnChartMultiSeriesOptions(): object;
  getBarChartOptions(): object;
  /** The sizes of column charts that have none of their own, by kind of chart. */
  getBarChartNewOptions(chartType: "vertical" | "multiVertical"): ColumnSizes;
  getHorizontalPinGraphChartOptions(): { maxWidthBarPercent: number };
  /** How a ring of account cards moves, and the classes that colour its cards in turn. */
  getAccountSelectorConfig(): AccountRingOptions;
  getAccountSelectorPalette(): string[];
  /** How many pixels of a pinned block stay in view; 0 means all of it. */
  getCollapseOptions(params: { type: string; height?: number }): { displayedHeight: number };
}

/** The sizes of a column chart, most of them as shares. */
export interface ColumnSizes {
  /** Of `defaultBarHeight` */
  height: number;
  /** Of the height of the widgets: counts where figures are shown beside the chart. */
  heightWithStaticToolTip?: number;
  /** The least height of a column, of the width of the widgets */
  minBarHeight: number;
  /** In px */
  defaultBarHeight?: number;
  /** How long an amount counts up, in ms */
  amountAnimationDuration?: number;
}

/** What a block says of itself to be pinned when the story scrolls past it. */
export interface CollapseParams {
  /** The frame of the block. */
  el: HTMLElement;
  type: string;
  uxCtrl: StorySkin;
  /** Ends with the block. */
  signal?: AbortSignal;
  /** What is pinned, if not the block's whole container. */
  fixedContainer?: HTMLElement;
  /** How much of it stays in view, on a narrow phone. */
  height?: number;
}

/** A block that can be pinned, with its callbacks. */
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

/** Pins a block under the upper edge of the story when it scrolls out of view. The skin says which class does it. */
export interface CollapseHelper {
  /** Looks where the block is: called after drawing, without animation, and at every scroll. */
  scrollEvent(
    block: CollapsibleBlock,
    displayed?: HTMLElement,
    skipAnimation?: unknown,
    onScroll?: (block: CollapsibleBlock, wrapper: HTMLElement, pinnedHeight: number) => void,
  ): void;
  /** The lower edge of what is pinned already. */
  getHeightPrevFixedElements(): number;
}

/** Layout data as it reaches a block that the session or a container has prepared. */
export interface PreparedLayout extends BlockLayout {
  configObject?: unknown;
  /** Address of the folder from which pictures load, and of the one that is always there. */
  baseUrl?: string;
  localBaseUrl?: string;
  isFirstBlock?: boolean;
}
