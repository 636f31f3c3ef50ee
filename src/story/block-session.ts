import { buildNavigation, callHost, quorvane } from "#core";
import {
  type BlockDefinition,
  type BlockLayout,
  type DialogDefinition,
  type ProcessingOptions,
  StoryProcessor,
} from "#processing";
import { Block, type BlockHost, type BlockNotification } from "./block";
import { BlockList } from "./block-list";
import type { BlockSlot, PreparedLayout, StoryContext } from "./contracts";

/**
 * Connects a story with its blocks: it gets their layout data, creates and draws them, and stores the choices of the
 * customer.
 */
export class BlockSession implements BlockHost {
  readonly processor = new StoryProcessor();
  private readonly dialogs = new Map<string, BlockList>();
  private processedData: PreparedLayout[] = [];
  /** Drawn dialogs whose links `alignLinks` has not aligned yet. */
  private unalignedDialogs: HTMLElement[] = [];

  constructor(
    private readonly story: StoryContext,
    options: ProcessingOptions,
    /** Called after a choice, with the id of its dialog. */
    private readonly onChoice: (dlgId: string) => void,
  ) {
    this.processor.start(options);
  }

  get model() {
    return this.processor.getModel();
  }

  /** Blocks of hosts read the values of the story, and find themselves in it. */
  getModel() {
    return this.model;
  }

  findBlock({ rendererObj: renderer }: { rendererObj: Block }) {
    const dlgId = this.findDialog(renderer);
    if (dlgId === undefined) return undefined;
    return { dlgId, renderer, layoutInstructions: renderer.layoutInstructions };
  }

  get isEmpty() {
    return [...this.dialogs.values()].every(({ blocks }) => blocks.length === 0);
  }

  /** Deletes the layout data of all shown blocks, before the story continues from an earlier dialog. */
  reset() {
    this.processedData = [];
  }

  /** Creates the blocks of a dialog, except those that its conditions hide. */
  startDialog({ id, blocks = [] }: DialogDefinition) {
    this.dialogs.get(id)?.end();
    const list = new BlockList(this, this.story);
    this.dialogs.set(id, list);
    blocks.forEach((_block, index) => {
      const layout = this.processor.processBlockConfig(id, index);
      if (layout) list.add(layout);
    });
  }

  /** Ends the blocks of a dialog that was removed from the page. Its choices are kept. */
  stopDialog(id: string) {
    this.dialogs.get(id)?.end();
    this.dialogs.delete(id);
  }

  /** Ends the blocks of a dialog that is no longer part of the story, and deletes its choices. */
  endDialog({ id, blocks = [] }: DialogDefinition) {
    this.stopDialog(id);
    for (const block of blocks) this.resetVariables(block);
  }

  /** Ends all blocks when the story is closed. */
  end() {
    for (const list of this.dialogs.values()) list.end();
    this.dialogs.clear();
    this.processor.end();
  }

  private resetVariables(block: BlockDefinition) {
    this.processor.resetVariables(block);
    const { blocks, columns } = block as Partial<Record<"blocks" | "columns", BlockDefinition[] | null>>;
    for (const inner of [blocks, columns].filter(Array.isArray).flat()) this.resetVariables(inner);
  }

  renderBlocks(dlgId: string, el: HTMLElement, isFirstDialog: boolean) {
    const list = this.dialogs.get(dlgId);
    if (!list) throw new Error(`Invalid dialog id '${dlgId}'`);
    if (isFirstDialog) list.blocks[0]?.setIsFirstBlock(true);
    // The first group of buttons in a dialog is the main one.
    const [, ...secondary] = list.blocks.filter((block) => block.layoutInstructions.type === "buttons");
    for (const { layoutInstructions } of secondary) {
      layoutInstructions.class = [layoutInstructions.class, "quorv-secondary"].filter(Boolean).join(" ");
    }
    const isRow = el.closest(".quorv-horizontal");
    if (isRow) el.style.setProperty("--quorv-block-count", String(list.blocks.length));
    list.draw(el);
    if (isRow) el.style.setProperty("--quorv-block-count", String(el.childElementCount));
    this.finishDrawing(el, list.blocks);
  }

  private finishDrawing(el: HTMLElement, drawn: readonly Block[]) {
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

  /** The original layout data of the first shown block that matches. */
  findLayout(dlgId: string, matches: (layout: BlockLayout) => boolean) {
    return this.dialogs.get(dlgId)?.sources.find(matches);
  }

  /** Finds a block by its original layout data. */
  findSlot(source: BlockLayout): BlockSlot | undefined {
    for (const list of this.dialogs.values()) {
      const slot = list.find(source);
      if (slot) return slot;
    }
    return undefined;
  }

  /** Notifications are ignored after the dialog of their block was removed from the page. */
  notifyEvent(...[block, name, params]: BlockNotification) {
    const dlgId = this.findDialog(block);
    if (dlgId === undefined) return;
    this.processor.restoreSettings();
    if (name === "doNavigateToPage") callHost("navigateToPage", params);
    else if (name === "setSelectedValue") this.setSelectedValue(block, dlgId, params);
    else if (name === "actionEvent") {
      const { actionId, context } = params;
      this.setSelectedValue(block, dlgId, context);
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

  /** The id of the dialog that contains a block, also inside other blocks. */
  private findDialog(block: Block) {
    let outermost = block;
    while (outermost.parent instanceof Block) outermost = outermost.parent;
    return [...this.dialogs].find(([, { blocks }]) => blocks.includes(outermost))?.[0];
  }

  private runAction(block: Block, actionId: string, context: unknown) {
    const action = this.getAction(actionId, context);
    if (action) quorvane.sendWidgetEvent(block, buildNavigation(action));
  }

  setVisible(dlgId: string, visible: boolean) {
    this.dialogs.get(dlgId)?.setVisible(visible);
  }

  handleEvent(...event: unknown[]) {
    for (const list of this.dialogs.values()) list.handleEvent(event);
  }
}

function textWidthOf(link: HTMLElement) {
  const text = document.createRange();
  text.selectNodeContents(link);
  return text.getBoundingClientRect().width;
}
