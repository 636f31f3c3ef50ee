import type { NavigationData, PlainMap, Template } from "#core";
import type { BlockLayout, StoryScope, TableFormat } from "#processing";
import type { Block } from "./block";

/** What a block tells whoever holds it: a choice, an action of the story, a place to go to. */
export type BlockNotification =
  | [block: Block, name: "setSelectedValue", value: unknown]
  | [block: Block, name: "actionEvent", action: { actionId: string; context?: unknown }]
  | [block: Block, name: "doNavigateToPage", target: NavigationData];

/** Who holds a block: the session of the story, or a container, which passes everything on. */
export interface BlockHost {
  notifyEvent(...notification: BlockNotification): void;
  /** An action of the story with its texts worked out, or nothing when the story has none of that id. */
  getAction(actionId: string, context?: unknown): PlainMap | undefined;
}

/** What a block may know of its story. */
export interface StoryContext {
  readonly lang: string;
  /** The names that expressions of the story can use: variables, facts, named expressions. */
  readonly model: StoryScope;
  readonly uxCtrl: StorySkin;
  getTemplate(id: string): Template;
}

/** What a story and its blocks ask of the skin in force. */
export interface StorySkin {
  registerBlocks(): void;
  /** The element that holds the widget, and scrolls. */
  getQuorvaneWrapper(element?: Element): HTMLElement | undefined;
  /** How dates and amounts are written in tables, by the id of their template. */
  getTablesFormat(): Record<string, TableFormat>;
  /** How much of a block must be in view before it animates, from 0 to 1; for charts by kind of chart. */
  getBlockPercentInViewportToStartAnimate(blockType: string): number | Record<string, number>;
  /** How many pixels of a pinned block stay in view; 0 means all of it. */
  getCollapseOptions(params: { type: string; height?: number }): { displayedHeight: number };
}

/** What a block tells about itself to be pinned when the story scrolls past it. */
export interface CollapseParams {
  /** The frame of the block. */
  el: HTMLElement;
  type: string;
  uxCtrl: StorySkin;
  /** What is pinned, if not the block's whole container. */
  fixedContainer?: HTMLElement;
  /** How much of it stays in view, on a narrow phone. */
  height?: number;
}

/** A block that can be pinned, with what it wants to hear of it. */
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

export type BlockClass = new (parent: BlockHost, layout: never, story: StoryContext) => Block;

/** Layout data as it reaches a block that the session or a container has prepared. */
export interface PreparedLayout extends BlockLayout {
  configObject?: unknown;
  /** Address of the folder from which pictures load, and of the one that is always there. */
  baseUrl?: string;
  localBaseUrl?: string;
  isFirstBlock?: boolean;
}
