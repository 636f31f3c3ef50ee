import { logger } from "#core";
import type { BlockLayout } from "#processing";
import { Block, type BlockClass, type BlockHost } from "./block";
import { blockClasses, getBlockClass, getDefaultSubType } from "./block-catalog";
import type { StoryContext } from "./contracts";

export interface BlockRegistration {
  /** A class of its own; then version and sub-type do not count. */
  blockClass?: BlockClass;
  /** With a class of its own: the `class` of the definitions that it draws, instead of the whole type. */
  class?: string;
  /** Stories have one width, "default": what is registered for another never draws. */
  widthMode?: string;
  /** Code of the version in the catalog. */
  version?: string;
  subType?: string;
}

type SubTypes = Map<string, BlockClass | undefined>;
/** Choices by the type of a block, or by the `class` of its definition. */
type Choices = Map<string, BlockClass | SubTypes | undefined>;

/** Which class draws which block. Skins register at each start of a story; what comes later holds. */
class BlockFactory {
  private readonly types = new Map<string, Choices>();
  private layouts = 0;

  registerBlock(type: string, registration: BlockRegistration) {
    const { blockClass, version, subType, widthMode } = registration;
    if (widthMode && widthMode !== "default") return;
    const choices: Choices = this.types.get(type) ?? new Map();
    this.types.set(type, choices);
    if (blockClass) {
      choices.set(registration.class || type, blockClass);
    } else if (version && subType) {
      const present = choices.get(type);
      const subTypes: SubTypes = present instanceof Map ? present : new Map();
      choices.set(type, subTypes.set(subType, getBlockClass(type, version, subType)));
    } else if (version) {
      choices.set(type, getBlockClass(type, version));
    }
  }

  /** A new block for prepared layout data. A type that nobody registered fails, and with it the story. */
  createBlock(parent: BlockHost, layout: BlockLayout, story: StoryContext): Block {
    const blockClass = (this.findClass(layout) ?? Block) as new (
      ...args: [BlockHost, BlockLayout, StoryContext]
    ) => Block;
    return new blockClass(parent, layout, story);
  }

  private findClass(layout: BlockLayout) {
    const { type, class: className, subType = "" } = layout;
    if (type === "layout") {
      layout.layoutId = `layout-${this.layouts++}`;
      return blockClasses.LayoutBlock;
    }
    const choices = this.types.get(type);
    const choice = choices?.get(className || type) ?? choices?.get(type);
    const found =
      choice instanceof Map ? (choice.get(subType) ?? choice.get(getDefaultSubType(type) ?? "")) : choice;
    if (!found) logger.debug(`Invalid block type '${type}'`);
    return found;
  }
}

export const blockFactory = new BlockFactory();
