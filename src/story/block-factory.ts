import { logger } from "#core";
import type { BlockLayout } from "#processing";
import { Block, type BlockClass, type BlockHost } from "./block";
import { blockClasses, getClassName, getDefaultSubType } from "./block-catalog";
import type { StoryContext } from "./contracts";

export interface BlockRegistration {
  /** A class or its public name. Then version and sub-type are ignored. */
  blockClass?: BlockClass | string;
  /** Used with `blockClass`: register it only for definitions with this `class`. */
  class?: string;
  /** Stories only use "default". Registrations for other width modes are ignored. */
  widthMode?: string;
  /** The version, as in the catalog. */
  version?: string;
  subType?: string;
}

/** A name is replaced by its class when a block is created. */
type RegisteredClass = BlockClass | string | undefined;
type SubTypes = Map<string, RegisteredClass>;
/** By the type of a block, or by the `class` of its definition. */
type RegisteredClasses = Map<string, RegisteredClass | SubTypes>;

/**
 * Knows which class draws which block. Skins register their classes for each story. Later registrations replace earlier
 * ones.
 */
class BlockFactory {
  private readonly types = new Map<string, RegisteredClasses>();
  private layoutCount = 0;

  registerBlock(type: string, registration: BlockRegistration) {
    const { blockClass, version, subType, widthMode } = registration;
    if (widthMode && widthMode !== "default") return;
    const choices: RegisteredClasses = this.types.get(type) ?? new Map();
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

  /**
   * Creates the block for prepared layout data. Without a registered class it is a plain `Block`, whose constructor
   * throws.
   */
  createBlock(parent: BlockHost, layout: BlockLayout, story: StoryContext): Block {
    const blockClass = (this.findClass(layout) ?? Block) as new (
      ...args: [BlockHost, BlockLayout, StoryContext]
    ) => Block;
    return new blockClass(parent, layout, story);
  }

  private findClass(layout: BlockLayout) {
    const { type, class: className, subType = "" } = layout;
    if (type === "layout") {
      layout.layoutId = `layout-${this.layoutCount++}`;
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
