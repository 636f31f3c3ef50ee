import type { BlockLayout } from "#processing";
import type { Block } from "./block";
import { blockFactory } from "./block-factory";
import type { BlockHost, StoryContext } from "./contracts";
import { prepareLayout } from "./prepare-layout";

/** A new block for layout data, wherever that comes from. */
export function createBlock(parent: BlockHost, layout: BlockLayout, story: StoryContext) {
  const block = blockFactory.createBlock(parent, prepareLayout(layout), story);
  block.initBlock();
  return block;
}

/** Puts a block on the page, at the end of an element or in place of another, and lets it answer the customer. */
export function drawBlock(block: Block, el: HTMLElement, replaced?: HTMLElement) {
  const { layoutInstructions } = block;
  block.beforeRender(el, layoutInstructions);
  block.render(el, layoutInstructions);
  if (replaced && block.frameEl) replaced.replaceWith(block.frameEl);
  block.afterRender(el);
  block.bindEvents();
}
