import { logger } from "#core";
import type { BlockLayout } from "#processing";
import { Block, type BlockClass, type BlockHost } from "./block";
import {
  type BlockTable,
  blockClasses,
  blockMapping,
  getClassName,
  getDefaultSubType,
} from "./block-catalog";
import type { StoryContext } from "./contracts";

export interface BlockRegistration {
  /** A class of its own, or its public name; then version and sub-type do not count. */
  blockClass?: BlockClass | string;
  /** With a class of its own: the `class` of the definitions that it draws, instead of the whole type. */
  class?: string;
  /** Stories have one width, "default": what is registered for another never draws. */
  widthMode?: string;
  /** Code of the version in the catalog. */
  version?: string;
  subType?: string;
}

/** Names lead to their classes when a block is created. */
type Choice = BlockClass | string | undefined;
type SubTypes = Map<string, Choice>;
/** Choices by the type of a block, or by the `class` of its definition. */
type Choices = Map<string, Choice | SubTypes>;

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
      choices.set(type, subTypes.set(subType, getClassName(type, version, subType)));
    } else if (version) {
      choices.set(type, getClassName(type, version));
    }
  }

  registerTable(table: BlockTable) {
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

  /** A new block for prepared layout data. A type that nobody registered fails. */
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
    const candidates =
      choice instanceof Map ? [choice.get(subType), choice.get(getDefaultSubType(type) ?? "")] : [choice];
    for (const candidate of candidates) {
      const found = typeof candidate === "string" ? blockClasses[candidate] : candidate;
      if (found) return found;
    }
    const missing = candidates.find((candidate) => candidate !== undefined);
    logger.debug(`Invalid block type '${type}'${missing ? `: there is no class ${missing}` : ""}`);
    return undefined;
  }
}

export const blockFactory = new BlockFactory();
