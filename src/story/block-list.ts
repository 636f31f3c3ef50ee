import { append, html, logger, ScriptError, showFailure } from "#core";
import type { BlockLayout } from "#processing";
import type { Block, BlockHost } from "./block";
import { blockFactory } from "./block-factory";
import type { BlockSlot, StoryContext } from "./contracts";
import { prepareLayout } from "./prepare-layout";

/** Says in the log which block is left out, and why. A script in one block ends the whole story. */
function reportLeftOut({ type, id = "" }: BlockLayout, failure: unknown) {
  if (failure instanceof ScriptError) throw failure;
  logger.error(`The block '${id}' of type '${type}' can't be shown: ${failure}`);
}

/**
 * The blocks that share an element of the page, in their order: those of a dialog, a column or an arrangement. One that
 * can't be made or drawn is left out.
 */
export class BlockList {
  readonly blocks: Block[] = [];
  /** The layout data that each block was made from. */
  readonly sources: BlockLayout[] = [];
  private container?: HTMLElement;

  constructor(
    private readonly host: BlockHost,
    private readonly story: StoryContext,
  ) {}

  /** Makes a block. It is drawn with the others. */
  add(layout: BlockLayout) {
    this.put(this.blocks.length, layout);
  }

  private put(position: number, layout: BlockLayout) {
    try {
      const block = blockFactory.createBlock(this.host, prepareLayout(layout), this.story);
      block.initBlock();
      this.blocks[position] = block;
      this.sources[position] = layout;
      return block;
    } catch (failure) {
      reportLeftOut(layout, failure);
      return undefined;
    }
  }

  draw(container: HTMLElement) {
    this.container = container;
    for (const block of [...this.blocks]) this.drawBlock(block, container);
  }

  private drawBlock(block: Block, container: HTMLElement, next?: Element) {
    const count = container.childElementCount;
    try {
      block.draw(container, next);
    } catch (failure) {
      // It may have failed before it knew what it has drawn.
      if (block.roots.length === 0) block.roots = [...container.children].slice(count) as HTMLElement[];
      this.remove(this.blocks.indexOf(block));
      reportLeftOut(block.layoutInstructions, failure);
    }
  }

  private remove(position: number) {
    this.clear(position);
    this.blocks.splice(position, 1);
    this.sources.splice(position, 1);
  }

  /** Finds a block by the layout data that it was made from, also inside others. */
  find(source: BlockLayout): BlockSlot | undefined {
    const position = this.sources.indexOf(source);
    if (position >= 0) {
      return {
        redraw: (layout) => this.redraw(position, layout),
        showFailure: (onRetry) => this.showFailure(position, onRetry),
      };
    }
    for (const block of this.blocks) {
      const slot = block.findInside(source);
      if (slot) return slot;
    }
    return undefined;
  }

  private redraw(position: number, layout: BlockLayout) {
    const { container } = this;
    const isFirst = this.blocks[position]?.isFirstBlock ?? false;
    const next = this.clear(position);
    const block = this.put(position, layout);
    if (!block) this.remove(position);
    block?.setIsFirstBlock(isFirst);
    if (block && container) this.drawBlock(block, container, next);
  }

  private showFailure(position: number, onRetry: () => void) {
    const block = this.blocks[position];
    if (!this.container || !block) return;
    const next = this.clear(position);
    const box = append(this.container, html`<div class="pstory-block-frame quorv-block-failure"></div>`);
    if (!box) return;
    next?.before(box);
    showFailure(box, onRetry);
    block.roots = [box];
  }

  /** Ends a block and takes it off the page. Returns the element after it. */
  private clear(position: number) {
    const block = this.blocks[position];
    const rest = this.blocks.slice(position + 1).flatMap(({ roots }) => roots);
    block?.end();
    for (const root of block?.roots ?? []) root.remove();
    return rest[0];
  }

  handleEvent(event: unknown[]) {
    for (const block of this.blocks) block.handleEvent(event);
  }

  setVisible(isVisible: boolean) {
    for (const block of this.blocks) block.setVisible(isVisible);
  }

  end() {
    for (const block of this.blocks) block.end();
  }
}
