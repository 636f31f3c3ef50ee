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

/** Connects a story with its blocks: gets their layout data, creates and draws them, and stores their choices. */
export class BlockSession implements BlockHost {
  readonly blockProcessorManager = new StoryProcessor();
  private readonly dialogs = new Map<string, BlockList>();
  private processedData: PreparedLayout[] = [];
  /** Dialogs whose links have not got their width yet. */
  private newDialogs: HTMLElement[] = [];

  constructor(
    private readonly story: StoryContext,
    options: ProcessingOptions,
    /** Called with the id of a dialog in which the customer has chosen something. */
    private readonly onChoice: (dlgId: string) => void,
  ) {
    this.blockProcessorManager.start(options);
  }

  get model() {
    return this.blockProcessorManager.getModel();
  }

  get isEmpty() {
    return [...this.dialogs.values()].every(({ blocks }) => blocks.length === 0);
  }

  /** Forgets the layout data shown so far: the story goes on from an earlier dialog. */
  reset() {
    this.processedData = [];
  }

  /** Starts the blocks of a dialog anew. Those that its conditions hide are not created. */
  startDialog({ id, blocks = [] }: DialogDefinition) {
    this.dialogs.get(id)?.end();
    const list = new BlockList(this, this.story);
    this.dialogs.set(id, list);
    blocks.forEach((config, index) => {
      config.index = index;
      const layout = this.blockProcessorManager.processBlockConfig(id, index);
      if (layout) list.add(layout);
    });
  }

  /** Ends the blocks of a dialog that has left the page. What the customer chose in it still counts. */
  stopDialog(id: string) {
    this.dialogs.get(id)?.end();
    this.dialogs.delete(id);
  }

  /** Ends the blocks of a dialog that the story no longer leads to, and forgets what was chosen in it. */
  endDialog({ id, blocks = [] }: DialogDefinition) {
    this.stopDialog(id);
    for (const block of blocks) this.resetVariables(block);
  }

  /** Ends all blocks: the story closes. */
  end() {
    for (const list of this.dialogs.values()) list.end();
    this.dialogs.clear();
    this.blockProcessorManager.end();
  }

  private resetVariables(block: BlockDefinition) {
    this.blockProcessorManager.resetVariables(block);
    const { blocks, columns } = block as Partial<Record<"blocks" | "columns", BlockDefinition[] | null>>;
    for (const inner of [blocks, columns].filter(Array.isArray).flat()) this.resetVariables(inner);
  }

  renderBlocks(dlgId: string, el: HTMLElement, isFirstDialog: boolean) {
    const list = this.dialogs.get(dlgId);
    if (!list) throw new Error(`Invalid dialog id '${dlgId}'`);
    if (isFirstDialog) list.blocks[0]?.setIsFirstBlock(true);
    // The first buttons of a dialog lead, later ones step back.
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
    this.newDialogs.push(el);
    this.processedData.push(...drawn.map(({ layoutInstructions }) => layoutInstructions));
    const { setProcessorData } = globalThis as { setProcessorData?: unknown };
    if (typeof setProcessorData === "function") setProcessorData(this.processedData);
  }

  /** Makes all links of a dialog as wide as the longest text among them. Reading lays out the story, so it comes first. */
  alignLinks() {
    const dialogs = this.newDialogs.splice(0).map((dialog) => {
      const links = [...dialog.querySelectorAll<HTMLElement>(".pstory-block-buttons-navigateTo a")];
      return { links, width: Math.ceil(Math.max(...links.map(textWidthOf))) };
    });
    for (const { links, width } of dialogs) {
      for (const link of links) link.style.width = `${width}px`;
    }
  }

  /** The layout data of the first block of a dialog that fits, as the story gave them, among those that are shown. */
  findLayout(dlgId: string, fits: (layout: BlockLayout) => boolean) {
    return this.dialogs.get(dlgId)?.sources.find(fits);
  }

  /** Finds a block on the page by the layout data that it was made from. */
  findSlot(source: BlockLayout): BlockSlot | undefined {
    for (const list of this.dialogs.values()) {
      const slot = list.find(source);
      if (slot) return slot;
    }
    return undefined;
  }

  /** What a block reports after its dialog has left the page counts no more. */
  notifyEvent(...[block, name, params]: BlockNotification) {
    const dlgId = this.findDialog(block);
    if (dlgId === undefined) return;
    this.blockProcessorManager.restoreSettings();
    if (name === "doNavigateToPage") callHost("navigateToPage", params);
    else if (name === "setSelectedValue") this.setSelectedValue(block, dlgId, params);
    else if (name === "actionEvent") {
      const { actionId, context } = params;
      this.setSelectedValue(block, dlgId, context);
      this.runAction(block, actionId, context);
    }
  }

  getAction(actionId: string, context?: unknown) {
    this.blockProcessorManager.restoreSettings();
    return this.blockProcessorManager.getAction({ actionId, context });
  }

  /** Keeps a choice in the block's variable; the story then goes on from the block's dialog. */
  private setSelectedValue({ layoutInstructions }: Block, dlgId: string, value: unknown) {
    this.blockProcessorManager.setBlockVarValue(layoutInstructions, value);
    this.onChoice(dlgId);
  }

  /** The id of the dialog that holds a block, perhaps inside others. */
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
