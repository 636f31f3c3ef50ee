import { buildNavigation, logger, type NavigationData, type PlainMap, quorvane } from "#core";
import { type BlockDefinition, type BlockLayout, type DialogDefinition, StoryProcessor } from "#processing";
import type { Block } from "./block";
import { blockFactory } from "./block-factory";
import { holds } from "./condition";
import type { BlockHost, BlockNotifications, PreparedLayout } from "./contracts";
import { prepareLayout } from "./prepare-layout";
import type { PStory } from "./story";

export interface BlockRecord {
  dlgId: string;
  config: BlockDefinition;
  layoutInstructions: PreparedLayout;
  renderer: Block;
}

/** Stands between a story and its blocks: gets their layout data, creates and draws them, hears what they tell. */
export class BlockSession implements BlockHost {
  readonly blockProcessorManager = StoryProcessor.getInstance();
  private readonly dialogs = new Map<string, BlockRecord[]>();
  private processedData: PreparedLayout[] = [];

  constructor(
    readonly story: PStory,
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
  startDialog(dialog: DialogDefinition) {
    const records: BlockRecord[] = [];
    this.dialogs.set(dialog.id, records);
    (dialog.blocks ?? []).forEach((config, index) => {
      // A condition that fails does not hide the block here: the processor has the last word.
      if (config.showIf && !holds(config.showIf, this.model, true)) return;
      config.index = index;
      const layout = this.blockProcessorManager.processBlockConfig(dialog.id, index);
      if (layout) records.push(this.createRecord(dialog.id, config, layout));
    });
  }

  private createRecord(dlgId: string, config: BlockDefinition, layout: BlockLayout): BlockRecord {
    const layoutInstructions = prepareLayout(layout);
    const renderer = blockFactory.createBlock(this, layoutInstructions, this.story);
    renderer.initBlock();
    return { dlgId, config, layoutInstructions, renderer };
  }

  renderBlocks(dlgId: string, el: HTMLElement, isFirstDialog: boolean) {
    const records = this.dialogs.get(dlgId);
    if (!records) throw new Error(`Invalid dialog id '${dlgId}'`);
    let buttons = 0;
    records.forEach(({ config, layoutInstructions, renderer }, i) => {
      // The first buttons of a dialog lead, later ones step back.
      if (config.type === "buttons" && buttons++ > 0) {
        layoutInstructions.class = [layoutInstructions.class, "quorv-secondary"].filter(Boolean).join(" ");
      }
      if (isFirstDialog && i === 0) renderer.setIsFirstBlock(true);
      this.processedData.push(layoutInstructions);
      drawBlock(renderer, el, layoutInstructions);
    });
    const listener = (globalThis as { setProcessorData?: (data: PreparedLayout[]) => void }).setProcessorData;
    listener?.(this.processedData);
  }

  /** Draws a block again, in its place, from data that came late. */
  redrawBlock(dlgId: string, index: number | undefined, layout: BlockLayout) {
    const records = this.dialogs.get(dlgId) ?? [];
    const position = records.findIndex(({ config }) => config.index === index);
    const present = records[position];
    if (!present) return;
    const { el, frameEl, isFirstBlock } = present.renderer;
    const record = this.createRecord(dlgId, present.config, layout);
    records[position] = record;
    record.renderer.setIsFirstBlock(isFirstBlock);
    if (el && frameEl) drawBlock(record.renderer, el, record.layoutInstructions, frameEl);
  }

  notifyEvent<Name extends keyof BlockNotifications>(
    block: Block,
    name: Name,
    params: BlockNotifications[Name],
  ) {
    if (name === "doNavigateToPage") this.navigate(params as NavigationData);
    else if (name === "setSelectedValue") this.setSelectedValue(block, params);
    else if (name === "actionEvent") this.runAction(block, params as BlockNotifications["actionEvent"]);
  }

  getAction(actionId: string, context?: unknown) {
    return this.blockProcessorManager.getAction({ actionId, context });
  }

  /** Keeps a choice in the block's variable; the story then goes on from the block's dialog. */
  private setSelectedValue(block: Block, value: unknown) {
    const record = this.findBlock(block);
    if (!record) return;
    this.blockProcessorManager.setBlockVarValue(record.config, value);
    this.story.continueFrom(record.dlgId);
  }

  findBlock(block: Block) {
    for (const records of this.dialogs.values()) {
      const record = records.find(({ renderer }) => renderer === block);
      if (record) return record;
    }
    return undefined;
  }

  private runAction(block: Block, { actionId, context }: BlockNotifications["actionEvent"]) {
    this.setSelectedValue(block, context);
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

  resetVariables(block: BlockDefinition) {
    this.blockProcessorManager.resetVariables(block);
  }

  handleEvent(...event: unknown[]) {
    for (const records of this.dialogs.values()) {
      for (const { renderer } of records) renderer.handleEvent(event);
    }
  }
}

/** Takes a block through its life up to the moment when it answers the customer. */
export function drawBlock(block: Block, el: HTMLElement, layout: PreparedLayout, replaced?: HTMLElement) {
  block.beforeRender(el, layout);
  block.render(el, layout);
  if (replaced && block.frameEl) replaced.replaceWith(block.frameEl);
  block.afterRender(el);
  block.bindEvents();
}
