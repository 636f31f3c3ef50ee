import { logger } from "#core";
import type { BlockLayout } from "#processing";
import { Block } from "./block";
import { blockClasses, getBlockClass, getDefaultSubType } from "./block-catalog";
import type { BlockClass, BlockHost, StoryContext } from "./contracts";

export interface BlockRegistration {
  /** A class of its own; then version and sub-type do not count. */
  blockClass?: BlockClass;
  /** With a class of its own: the `class` of the definitions that it draws, instead of the whole type. */
  class?: string;
  widthMode?: string;
  /** Code of the version in the catalog. */
  version?: string;
  subType?: string;
}

type SubTypes = Map<string, BlockClass | undefined>;
type Choice = BlockClass | SubTypes | undefined;
/** Choices by the type of a block, or by the `class` of its definition. */
type Choices = Map<string, Choice>;

/** Which class draws which block. Skins register at each start of a story; what comes later holds. */
class BlockFactory {
  private readonly types = new Map<string, Map<string, Choices>>();
  private layouts = 0;

  registerBlock(type: string, registration: BlockRegistration) {
    const { blockClass, version, subType, widthMode = "" } = registration;
    const choices = this.choicesOf(type, widthMode || "default");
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

  private choicesOf(type: string, widthMode: string) {
    const widthModes = this.types.get(type) ?? new Map<string, Choices>();
    this.types.set(type, widthModes);
    const choices: Choices = widthModes.get(widthMode) ?? new Map();
    widthModes.set(widthMode, choices);
    return choices;
  }

  /** A new block for prepared layout data. A type that nobody registered fails, and with it the story. */
  createBlock(parent: BlockHost, layout: BlockLayout, story: StoryContext): Block {
    const blockClass = (this.findClass(layout, story.widthMode || "default") ?? Block) as new (
      ...args: [BlockHost, BlockLayout, StoryContext]
    ) => Block;
    return new blockClass(parent, layout, story);
  }

  private findClass(layout: BlockLayout, widthMode: string) {
    const { type } = layout;
    if (type === "layout") {
      layout.layoutId = `layout-${this.layouts++}`;
      return blockClasses.LayoutBlock;
    }
    const widthModes = this.types.get(type);
    const usual = widthModes?.get("default");
    const special = widthModes?.get(widthMode) ?? usual;
    const key = layout.class || type;
    // A class of its own wins over the width, the width over the plain type.
    const found =
      choose(special?.get(key), key, layout.subType) ??
      choose(usual?.get(key), key, layout.subType) ??
      choose(special?.get(type), type, layout.subType) ??
      choose(usual?.get(type), type, layout.subType);
    if (!found) logger.debug(`Invalid block type '${type}'`);
    return found;
  }
}

function choose(choice: Choice, key: string, subType = "") {
  if (!(choice instanceof Map)) return choice;
  return choice.get(subType) ?? choice.get(getDefaultSubType(key) ?? "");
}

export const blockFactory = new BlockFactory();
