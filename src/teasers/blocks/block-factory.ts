import { ChartHelperFactory, logger } from "#core";
import type { CardBlock } from "../card-context";
import type { Block, BlockOwner } from "./block";

/** The methods of a block that its card calls. */
export type DrawableBlock = Pick<Block, "beforeRender" | "render" | "afterRender" | "bindEvents"> &
  Partial<Pick<Block, "isEmpty">>;

export type TeaserBlockClass = new (
  parent: BlockOwner,
  block: CardBlock,
  defaultConfig?: unknown,
) => DrawableBlock;

/**
 * The class that draws a type of block, perhaps only blocks with a certain CSS class, or in stories with a certain
 * width mode.
 */
export interface TeaserBlockRegistration {
  blockClass?: TeaserBlockClass;
  class?: string;
  widthMode?: string;
  /** All blocks of the type share this object. */
  defaultConfig?: unknown;
}

interface BlockEntry {
  type: string;
  class: Map<string, TeaserBlockClass>;
  widthModes: Map<string, TeaserBlockClass>;
  blockClass?: TeaserBlockClass;
  defaultConfig?: unknown;
}

/** The property of a story that decides which class of a type is used. */
interface StoryChoice {
  config: { widthMode?: string; chartsLibClass?: string };
}

/** Makes the blocks of cards by their type. */
export class TeaserBlockFactory {
  readonly blockFactoryMap = new Map<string, BlockEntry>();

  /** A later registration replaces an earlier one. Without a class it only changes the configuration of a known type. */
  registerBlock(type: string, registration: TeaserBlockRegistration) {
    const { blockClass, class: cssClass, widthMode } = registration;
    let entry = this.blockFactoryMap.get(type);
    if (blockClass) {
      entry ??= { type, class: new Map(), widthModes: new Map() };
      this.blockFactoryMap.set(type, entry);
      if (cssClass) entry.class.set(cssClass, blockClass);
      else if (widthMode) entry.widthModes.set(widthMode, blockClass);
      else entry.blockClass = blockClass;
    }
    if (entry && "defaultConfig" in registration) entry.defaultConfig = registration.defaultConfig;
  }

  createBlock(parent: BlockOwner, block: CardBlock, story?: StoryChoice) {
    const isGrouped = block.direction === "horizontal" && "seriesLabels" in block;
    const type = isGrouped ? "multiVertical-bar-chart" : (block.type ?? "");
    const entry = this.blockFactoryMap.get(type);
    const BlockClass = (story && entry && chooseClass(entry, block, story)) ?? entry?.blockClass;
    if (BlockClass) return new BlockClass(parent, block, entry?.defaultConfig);
    logger.debug(`Invalid block type '${type}'`);
  }
}

function chooseClass(entry: BlockEntry, block: CardBlock, { config }: StoryChoice) {
  const cssClass = block.class || config.chartsLibClass;
  return cssClass ? entry.class.get(cssClass) : entry.widthModes.get(config.widthMode ?? "");
}

export const teaserBlocks = new TeaserBlockFactory();

/** The chart helpers of cards. Stories have a table of their own. */
export const cardChartHelpers = new ChartHelperFactory();
