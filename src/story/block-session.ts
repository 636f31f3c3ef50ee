import { buildNavigation, callHost, mapsOf, quorvane } from "#core";
import { type BlockDefinition, type BlockLayout, type ProcessingOptions, StoryProcessor } from "#processing";
import { Block, type BlockHost, type BlockNotification } from "./block";
import type { BlockSlot, PreparedLayout } from "./contracts";
import type { StoryDialog } from "./dialog";
import { Workflow } from "./workflow";

/** Blocks with those inside them. */
const withInner = (blocks: BlockLayout[]): BlockLayout[] =>
  blocks.flatMap((block) => [
    block,
    ...withInner([block.blocks, block.columns].flatMap((list) => mapsOf<BlockLayout>(list))),
  ]);

/**
 * What a choice changes in an open story: the variables, which the processor holds, and the dialogs that are shown.
 * Blocks tell it what the customer does.
 */
export class BlockSession implements BlockHost {
  readonly processor = new StoryProcessor();
  readonly workflow = new Workflow<StoryDialog>();
  private processedData: PreparedLayout[] = [];

  constructor(
    private readonly story: { continueFrom(dialog: StoryDialog): void },
    options: ProcessingOptions,
  ) {
    this.processor.start(options);
  }

  get model() {
    return this.processor.getModel();
  }

  get isEmpty() {
    return this.workflow.dialogs.every(({ list }) => list.blocks.length === 0);
  }

  /** Notifications are ignored after the dialog of their block was removed from the page. */
  notifyEvent(...[block, name, params]: BlockNotification) {
    if (!this.findDialog(block)) return;
    if (name === "doNavigateToPage") callHost("navigateToPage", params);
    else if (name === "setSelectedValue") this.setSelectedValue(block, params);
    else if (name === "actionEvent") {
      const { actionId, context, isStored } = params;
      if (!isStored) this.setSelectedValue(block, context);
      const action = this.getAction(actionId, context);
      if (action) quorvane.sendWidgetEvent(block, buildNavigation(action));
    }
  }

  /** Stores a choice in the block's variable. The story then continues from the dialog of the block. */
  setSelectedValue(block: Block, value: unknown) {
    const dialog = this.findDialog(block);
    if (!dialog) return;
    this.processor.setBlockVarValue(block.layoutInstructions, value);
    this.story.continueFrom(dialog);
  }

  getAction(actionId: string, context?: unknown) {
    return this.processor.getAction({ actionId, context });
  }

  /** The dialog that contains a block, also inside other blocks. */
  private findDialog(block: Block) {
    let outermost = block;
    while (outermost.parent instanceof Block) outermost = outermost.parent;
    return this.workflow.dialogs.find(({ list }) => list.blocks.includes(outermost));
  }

  /** Takes the dialogs after the given one off the page, or all of them. */
  removeDialogs(after?: StoryDialog) {
    const removed = this.workflow.removeDlgsAfter(after);
    for (const dialog of removed) dialog.remove();
    this.reset();
    return removed;
  }

  /**
   * Deletes the choices in a block that is no longer part of the story, and in those inside it. What is chosen in a block
   * that stays on the page is kept, also if both have the same variable.
   */
  resetVariables(block: BlockDefinition) {
    const shown = withInner(this.workflow.dialogs.flatMap(({ el, list }) => (el ? list.sources : [])));
    for (const definition of withInner([block])) {
      if (!shown.some((other) => other.var === definition.var)) this.processor.resetVariables(definition);
    }
  }

  /** Finds a block by its original layout data. */
  findSlot(source: BlockLayout): BlockSlot | undefined {
    for (const { list } of this.workflow.dialogs) {
      const slot = list.find(source);
      if (slot) return slot;
    }
    return undefined;
  }

  handleEvent(...event: unknown[]) {
    for (const { list } of this.workflow.dialogs) list.handleEvent(event);
  }

  /** Closes the story: its blocks end, and late replies change nothing. */
  end() {
    for (const { list } of this.workflow.removeDlgsAfter()) list.end();
    this.processor.end();
  }

  // For hosts

  /** Passes the layout data of all blocks since the latest choice to a function that the page may have. */
  publishLayouts({ list }: StoryDialog) {
    this.processedData.push(...list.blocks.map(({ layoutInstructions }) => layoutInstructions));
    const { setProcessorData } = globalThis as { setProcessorData?: unknown };
    if (typeof setProcessorData === "function") setProcessorData(this.processedData);
  }

  reset() {
    this.processedData = [];
  }

  get blockProcessorManager() {
    return this.processor;
  }

  getModel() {
    return this.model;
  }

  renderBlocks(dlgId: string, el: HTMLElement, isFirstDialog: boolean) {
    const dialog = this.workflow.getDlg(dlgId);
    if (!dialog) throw new Error(`Invalid dialog id '${dlgId}'`);
    dialog.renderBlocks(el, isFirstDialog);
    this.publishLayouts(dialog);
  }

  setVisible(dlgId: string, visible: boolean) {
    this.workflow.getDlg(dlgId)?.setVisible(visible);
  }

  /** Where a block is in the story. */
  findBlock({ rendererObj: renderer }: { rendererObj: Block }) {
    const dialog = this.findDialog(renderer);
    if (!dialog) return undefined;
    return { dlgId: dialog.getShortId(), renderer, layoutInstructions: renderer.layoutInstructions };
  }
}
