import { buildNavigation, callHost, quorvane } from "#core";
import { type BlockDefinition, type BlockLayout, type ProcessingOptions, StoryProcessor } from "#processing";
import { Block, type BlockHost, type BlockNotification } from "./block";
import type { BlockList } from "./block-list";
import type { BlockSlot, PreparedLayout } from "./contracts";
import type { ReachedDialog, Workflow } from "./workflow";

/** The part of a dialog that the session uses. */
interface DialogWithBlocks extends ReachedDialog {
  readonly list: BlockList;
  renderBlocks(el: HTMLElement, isFirstDialog: boolean): void;
  setVisible(visible: boolean): void;
}

/** Connects the blocks in the dialogs of a story with its processor, and stores the choices of the customer. */
export class BlockSession implements BlockHost {
  readonly processor = new StoryProcessor();
  private processedData: PreparedLayout[] = [];
  /** Drawn dialogs whose links `alignLinks` has not aligned yet. */
  private unalignedDialogs: HTMLElement[] = [];

  constructor(
    private readonly story: { readonly workflow: Workflow<DialogWithBlocks> },
    options: ProcessingOptions,
    /** Called after a choice, with the id of its dialog. */
    private readonly onChoice: (dlgId: string) => void,
  ) {
    this.processor.start(options);
  }

  get model() {
    return this.processor.getModel();
  }

  get isEmpty() {
    return this.story.workflow.dialogs.every(({ list }) => list.blocks.length === 0);
  }

  /** Deletes the layout data of all shown blocks, before the story continues from an earlier dialog. */
  reset() {
    this.processedData = [];
  }

  /** Deletes the choices in a block that is no longer part of the story, and in those inside it. */
  resetVariables(block: BlockDefinition) {
    this.processor.resetVariables(block);
    const { blocks, columns } = block as Partial<Record<"blocks" | "columns", BlockDefinition[] | null>>;
    for (const inner of [blocks, columns].filter(Array.isArray).flat()) this.resetVariables(inner);
  }

  /** Called by a dialog when its blocks are drawn. */
  finishDrawing(el: HTMLElement, drawn: readonly Block[]) {
    this.unalignedDialogs.push(el);
    this.processedData.push(...drawn.map(({ layoutInstructions }) => layoutInstructions));
    const { setProcessorData } = globalThis as { setProcessorData?: unknown };
    if (typeof setProcessorData === "function") setProcessorData(this.processedData);
  }

  /**
   * Makes all links of a dialog as wide as the longest text among them. All widths are read before any is changed,
   * since each read after a change makes the browser lay out the story again.
   */
  alignLinks() {
    const dialogs = this.unalignedDialogs.splice(0).map((dialog) => {
      const links = [...dialog.querySelectorAll<HTMLElement>(".pstory-block-buttons-navigateTo a")];
      return { links, width: Math.ceil(Math.max(...links.map(textWidthOf))) };
    });
    for (const { links, width } of dialogs) {
      for (const link of links) link.style.width = `${width}px`;
    }
  }

  /** Finds a block by its original layout data. */
  findSlot(source: BlockLayout): BlockSlot | undefined {
    for (const { list } of this.story.workflow.dialogs) {
      const slot = list.find(source);
      if (slot) return slot;
    }
    return undefined;
  }

  /** Notifications are ignored after the dialog of their block was removed from the page. */
  notifyEvent(...[block, name, params]: BlockNotification) {
    const dlgId = this.findDialog(block)?.getShortId();
    if (dlgId === undefined) return;
    this.processor.restoreSettings();
    if (name === "doNavigateToPage") callHost("navigateToPage", params);
    else if (name === "setSelectedValue") this.setSelectedValue(block, dlgId, params);
    else if (name === "actionEvent") {
      const { actionId, context, isStored } = params;
      if (!isStored) this.setSelectedValue(block, dlgId, context);
      this.runAction(block, actionId, context);
    }
  }

  getAction(actionId: string, context?: unknown) {
    this.processor.restoreSettings();
    return this.processor.getAction({ actionId, context });
  }

  /** Stores a choice in the block's variable. The story then continues from the dialog of the block. */
  private setSelectedValue({ layoutInstructions }: Block, dlgId: string, value: unknown) {
    this.processor.setBlockVarValue(layoutInstructions, value);
    this.onChoice(dlgId);
  }

  /** The dialog that contains a block, also inside other blocks. */
  private findDialog(block: Block) {
    let outermost = block;
    while (outermost.parent instanceof Block) outermost = outermost.parent;
    return this.story.workflow.dialogs.find(({ list }) => list.blocks.includes(outermost));
  }

  private runAction(block: Block, actionId: string, context: unknown) {
    const action = this.getAction(actionId, context);
    if (action) quorvane.sendWidgetEvent(block, buildNavigation(action));
  }

  handleEvent(...event: unknown[]) {
    for (const { list } of this.story.workflow.dialogs) list.handleEvent(event);
  }

  // For hosts

  get blockProcessorManager() {
    return this.processor;
  }

  getModel() {
    return this.model;
  }

  renderBlocks(dlgId: string, el: HTMLElement, isFirstDialog: boolean) {
    const dialog = this.story.workflow.getDlg(dlgId);
    if (!dialog) throw new Error(`Invalid dialog id '${dlgId}'`);
    dialog.renderBlocks(el, isFirstDialog);
  }

  setVisible(dlgId: string, visible: boolean) {
    this.story.workflow.getDlg(dlgId)?.setVisible(visible);
  }

  /** Where a block is in the story. */
  findBlock({ rendererObj: renderer }: { rendererObj: Block }) {
    const dialog = this.findDialog(renderer);
    if (!dialog) return undefined;
    return { dlgId: dialog.getShortId(), renderer, layoutInstructions: renderer.layoutInstructions };
  }
}

function textWidthOf(link: HTMLElement) {
  const text = document.createRange();
  text.selectNodeContents(link);
  return text.getBoundingClientRect().width;
}
