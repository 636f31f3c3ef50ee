import { buildNavigation, logger, type NavigationData, type PlainMap, quorvane } from "#core";
import { type BlockDefinition, type BlockLayout, type DialogDefinition, StoryProcessor } from "#processing";
import { Block } from "./block";
import { createBlock, drawBlock } from "./block-life";
import type { BlockHost, BlockNotification, PreparedLayout } from "./contracts";
import type { Story } from "./story";

interface BlockRecord {
  dlgId: string;
  config: BlockDefinition;
  renderer: Block;
}

/** Stands between a story and its blocks: gets their layout data, creates and draws them, hears what they tell. */
export class BlockSession implements BlockHost {
  readonly blockProcessorManager = StoryProcessor.getInstance();
  private readonly dialogs = new Map<string, BlockRecord[]>();
  private processedData: PreparedLayout[] = [];
  /** Dialogs whose links have not got their width yet. */
  private newDialogs: HTMLElement[] = [];

  constructor(
    readonly story: Story,
    customizationOptions: PlainMap,
  ) {
    const { cfg, storyDef, texts, expressions } = story;
    this.blockProcessorManager.start({
      story: storyDef,
      texts,
      externalParams: cfg.params,
      facts: cfg.data ?? cfg.insightFacts,
      expressions,
      customizationOptions,
      insightId: story.insight?.id,
      lateDataListener: story,
    });
  }

  get model() {
    return this.blockProcessorManager.getModel();
  }

  /** Forgets the layout data shown so far: the story goes on from an earlier dialog. */
  reset() {
    this.processedData = [];
  }

  /** Starts the blocks of a dialog anew. Those that its conditions hide are not created. */
  startDialog({ id, blocks = [] }: DialogDefinition) {
    const records: BlockRecord[] = [];
    this.dialogs.set(id, records);
    blocks.forEach((config, index) => {
      config.index = index;
      const layout = this.blockProcessorManager.processBlockConfig(id, index);
      if (layout) records.push({ dlgId: id, config, renderer: createBlock(this, layout, this.story) });
    });
  }

  /** Forgets a dialog that has left the page, and what the customer chose in it. */
  endDialog({ id, blocks = [] }: DialogDefinition) {
    this.dialogs.delete(id);
    for (const block of blocks) this.resetVariables(block);
  }

  private resetVariables(block: BlockDefinition) {
    this.blockProcessorManager.resetVariables(block);
    const { blocks = [], columns = [] } = block as Partial<Record<"blocks" | "columns", BlockDefinition[]>>;
    for (const inner of [...blocks, ...columns]) this.resetVariables(inner);
  }

  renderBlocks(dlgId: string, el: HTMLElement, isFirstDialog: boolean) {
    const records = this.dialogs.get(dlgId);
    if (!records) throw new Error(`Invalid dialog id '${dlgId}'`);
    if (isFirstDialog) records[0]?.renderer.setIsFirstBlock(true);
    for (const record of records) this.renderBlock(record, el);
    this.finishDialog(el);
  }

  private renderBlock({ dlgId, config, renderer }: BlockRecord, el: HTMLElement, replaced?: HTMLElement) {
    const { layoutInstructions } = renderer;
    const leading = this.dialogs.get(dlgId)?.find((record) => record.config.type === "buttons");
    // The first buttons of a dialog lead, later ones step back.
    if (config.type === "buttons" && config !== leading?.config) {
      layoutInstructions.class = [layoutInstructions.class, "quorv-secondary"].filter(Boolean).join(" ");
    }
    this.processedData.push(layoutInstructions);
    drawBlock(renderer, el, replaced);
  }

  private finishDialog(el: HTMLElement) {
    this.newDialogs.push(el);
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

  /** Draws a block again, in its place, from data that came late. Without it the block may have shown nothing. */
  redrawBlock(dlgId: string, index: number | undefined, layout: BlockLayout) {
    const records = this.dialogs.get(dlgId) ?? [];
    const position = records.findIndex(({ config }) => config.index === index);
    const record = records[position];
    if (!record) return;
    const { el, frameEl, isFirstBlock } = record.renderer;
    record.renderer = createBlock(this, layout, this.story);
    record.renderer.setIsFirstBlock(isFirstBlock);
    if (!el) return;
    this.renderBlock(record, el, frameEl);
    const next = records.slice(position + 1).find(({ renderer }) => renderer.frameEl);
    if (!frameEl && record.renderer.frameEl) next?.renderer.frameEl?.before(record.renderer.frameEl);
    this.finishDialog(el);
    this.alignLinks();
  }

  /** What a block tells after its dialog has left the page counts no more. */
  notifyEvent(...[block, name, params]: BlockNotification) {
    const record = this.findBlock(block);
    if (!record) return;
    if (name === "doNavigateToPage") this.navigate(params);
    else if (name === "setSelectedValue") this.setSelectedValue(block, record.dlgId, params);
    else if (name === "actionEvent") {
      const { actionId, context } = params;
      this.setSelectedValue(block, record.dlgId, context);
      this.runAction(block, actionId, context);
    }
  }

  getAction(actionId: string, context?: unknown) {
    return this.blockProcessorManager.getAction({ actionId, context });
  }

  /** Keeps a choice in the block's variable; the story then goes on from the block's dialog. */
  private setSelectedValue({ layoutInstructions }: Block, dlgId: string, value: unknown) {
    this.blockProcessorManager.setBlockVarValue(layoutInstructions, value);
    this.story.continueFrom(dlgId);
  }

  /** The record of a block, or of the one that holds it. */
  findBlock(block: Block) {
    let outermost = block;
    while (outermost.parent instanceof Block) outermost = outermost.parent;
    for (const records of this.dialogs.values()) {
      const record = records.find(({ renderer }) => renderer === outermost);
      if (record) return record;
    }
    return undefined;
  }

  private runAction(block: Block, actionId: string, context: unknown) {
    const action = this.getAction(actionId, context);
    if (!action) return;
    const bridge = quorvane.getJSBridge();
    if (bridge?.widgetEvent) bridge.widgetEvent(block, buildNavigation(action));
    else logger.debug("Events Delegate not defined");
  }

  private navigate(data: NavigationData) {
    const bridge = quorvane.getJSBridge();
    if (bridge?.navigateToPage) bridge.navigateToPage(data);
    else logger.debug("Events Delegate not defined");
  }

  setVisible(dlgId: string, visible: boolean) {
    for (const { renderer } of this.dialogs.get(dlgId) ?? []) renderer.setVisible(visible);
  }

  handleEvent(...event: unknown[]) {
    for (const records of this.dialogs.values()) {
      for (const { renderer } of records) renderer.handleEvent(event);
    }
  }
}

function textWidthOf(link: HTMLElement) {
  const text = document.createRange();
  text.selectNodeContents(link);
  return text.getBoundingClientRect().width;
}
