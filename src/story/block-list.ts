import { append, html, logger, ScriptError, showFailure } from "#core";
import type { BlockLayout } from "#processing";
import type { Block, BlockHost } from "./block";
import { blockFactory } from "./block-factory";
import type { BlockSlot, StoryContext } from "./contracts";
import { prepareLayout } from "./prepare-layout";

/** Logs which block is left out, and why. If it contains a script, the whole story fails. */
function reportLeftOut({ type, id = "" }: BlockLayout, failure: unknown) {
  if (failure instanceof ScriptError) throw failure;
  logger.error(`The block '${id}' of type '${type}' can't be shown: ${failure}`);
}

/**
 * The blocks of one element: a dialog, a column or a layout block. A block that can't be created or drawn is left out.
 */
export class BlockList {
  readonly blocks: Block[] = [];
  /** The original layout data of each block. */
  readonly sources: BlockLayout[] = [];
  private container?: HTMLElement;

  constructor(
    private readonly host: BlockHost,
    private readonly story: StoryContext,
  ) {}

  /** Creates a block. `draw` draws it with the others. */
  add(layout: BlockLayout) {
    this.createBlock(this.blocks.length, layout);
  }

  private createBlock(position: number, layout: BlockLayout) {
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
      // The drawing may have failed before `roots` was set.
      if (block.roots.length === 0) block.roots = [...container.children].slice(count) as HTMLElement[];
      this.remove(this.blocks.indexOf(block));
      reportLeftOut(block.layoutInstructions, failure);
    }
  }

  private remove(position: number) {
    this.removeElements(position);
    this.blocks.splice(position, 1);
    this.sources.splice(position, 1);
  }

  /** Finds a block by its original layout data, also inside other blocks. */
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
    const next = this.removeElements(position);
    const block = this.createBlock(position, layout);
    if (!block) this.remove(position);
    block?.setIsFirstBlock(isFirst);
    if (block && container) this.drawBlock(block, container, next);
  }

  private showFailure(position: number, onRetry: () => void) {
    const block = this.blocks[position];
    if (!this.container || !block) return;
    const next = this.removeElements(position);
    const box = append(this.container, html`<div class="pstory-block-frame quorv-block-failure"></div>`);
    if (!box) return;
    next?.before(box);
    showFailure(box, onRetry);
    block.roots = [box];
  }

  /** Ends a block and removes its elements. Returns the element after it. */
  private removeElements(position: number) {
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
