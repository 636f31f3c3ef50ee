import { deepMerge, logger } from "#core";
import type { CardBlock } from "../card-context";
import type { BlockOwner } from "./block";
import { type DrawableBlock, teaserBlocks } from "./block-factory";

/** A block, and the element of the layout that it draws into. */
interface PlacedBlock {
  slot: HTMLElement;
  /** The block's own copy of what the card knows. */
  data: CardBlock;
  block: DrawableBlock;
}

/** The blocks of one card that have an element in its layout and something to show there. */
export class PlacedBlocks {
  /** The elements that the blocks draw into. */
  readonly slots: HTMLElement[];
  private blocks: PlacedBlock[] = [];

  constructor(
    card: Element,
    blocks: CardBlock[],
    private readonly insightId: string | number,
    owner: BlockOwner,
  ) {
    const slots = [...card.querySelectorAll<HTMLElement>("[id]")];
    for (const described of blocks) {
      const slot = slots.find(({ id }) => id === `${insightId}_${described.blockId}`);
      if (!slot) continue;
      this.attempt(described, () => {
        const data = deepMerge({}, described) as CardBlock;
        const block = teaserBlocks.createBlock(owner, data);
        if (block && !block.isEmpty?.(data)) this.blocks.push({ slot, data, block });
      });
    }
    this.slots = this.blocks.map(({ slot }) => slot);
  }

  /** Blocks may measure their slots now: nothing is written to the page until all cards are prepared. */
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

  /** A failure is logged and costs only this block. */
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
