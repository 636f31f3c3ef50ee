import { deepMerge, logger } from "#core";
import type { CardBlock } from "../card-context";
import type { BlockOwner } from "./block";
import { type DrawableBlock, teaserBlocks } from "./block-factory";

/** A block, and the slot in the layout that it draws into. */
interface SlotBlock {
  slot: HTMLElement;
  /** The block's own copy of its data. */
  data: CardBlock;
  block: DrawableBlock;
}

/** The blocks of one card that have a slot in its layout and something to show there. */
export class SlotBlocks {
  /** The slots of the blocks. */
  readonly slots: HTMLElement[];
  private blocks: SlotBlock[] = [];

  constructor(
    card: Element,
    blocks: CardBlock[],
    private readonly insightId: string | number,
    owner: BlockOwner,
  ) {
    const slots = [...card.querySelectorAll<HTMLElement>("[id]")];
    for (const definition of blocks) {
      const slot = slots.find(({ id }) => id === `${insightId}_${definition.blockId}`);
      if (!slot) continue;
      this.attempt(definition, () => {
        const data = deepMerge({}, definition) as CardBlock;
        const block = teaserBlocks.createBlock(owner, data);
        if (block && !block.isEmpty?.(data)) this.blocks.push({ slot, data, block });
      });
    }
    this.slots = this.blocks.map(({ slot }) => slot);
  }

  /** Blocks may measure their slots here, since the page does not change until all cards are prepared. */
  prepare() {
    this.blocks = this.blocks.filter(({ slot, data, block }) =>
      this.attempt(data, () => block.beforeRender(slot, data, this.insightId)),
    );
  }

  draw() {
    for (const { slot, data, block } of this.blocks) {
      this.attempt(data, () => {
        block.render(slot, data);
        block.afterRender(slot, data);
        block.bindEvents();
      });
    }
  }

  /** If a block fails, this is logged and the other blocks are drawn. */
  private attempt({ blockId }: CardBlock, step: () => void) {
    try {
      step();
      return true;
    } catch (error) {
      logger.error(`The block '${blockId}' of the insight '${this.insightId}' can't be shown: ${error}`);
      return false;
    }
  }
}
