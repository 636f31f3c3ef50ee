import type { BlockLayout } from "#processing";
import {
  Block,
  type BlockHost,
  type BlockNotification,
  createBlock,
  drawBlock,
  type PreparedLayout,
} from "#story";

/** A block that holds others. What they tell goes up as their own, what the story tells goes down to them. */
export abstract class Container<Layout extends PreparedLayout> extends Block<Layout> implements BlockHost {
  private readonly blocks: Block[] = [];

  protected drawBlocks(el: HTMLElement, layouts: readonly BlockLayout[]) {
    for (const layout of layouts) {
      const block = createBlock(this, layout, this.story);
      this.blocks.push(block);
      drawBlock(block, el);
    }
  }

  /** The blocks inside answer the keyboard themselves. */
  override bindEvents() {}

  notifyEvent(...notification: BlockNotification) {
    this.parent.notifyEvent(...notification);
  }

  getAction(actionId: string, context?: unknown) {
    return this.parent.getAction(actionId, context);
  }

  override handleEvent(event: unknown[]) {
    for (const block of this.blocks) block.handleEvent(event);
  }

  override setVisible(visible: boolean) {
    for (const block of this.blocks) block.setVisible(visible);
  }
}
