import { isPlainMap, logger, readOwn, type ServerReply, storySettings } from "#core";
import { ActionProcessor } from "./action-processor";
import {
  type BlockPosition,
  type BlockProcessor,
  type ProcessorHost,
  processors,
} from "./blocks/block-processor";
import {
  type BlockDefinition,
  type ColumnBoxLayout,
  type DialogDefinition,
  type LateDataListener,
  type ProcessingOptions,
  type StoryActionDefinition,
  type StoryDefinition,
  type StoryTexts,
  withoutLog,
} from "./contracts";
import { Expression, type ReportFailure } from "./expressions";
import { StoryModel } from "./model";

interface DialogProcessors {
  class?: string;
  /** By the block's position; nothing for a block that needs no processing. */
  processors: (BlockProcessor | undefined)[];
}

/** The layout data that a block can have, as JSON, and the choices of the customer that lead to it. */
interface LayoutVariant {
  selectorValues: unknown[][];
  value: string;
}

/** The entry to story processing: each story has one, which answers for its blocks, choices and actions. */
export class StoryProcessor implements ProcessorHost {
  private static current?: StoryProcessor;

  storyDefinition?: StoryDefinition;
  texts?: StoryTexts;
  model = new StoryModel(this);
  private dialogs: Record<string, DialogProcessors> = Object.create(null);
  private actions: Record<string, StoryActionDefinition> = Object.create(null);
  private readonly actionProcessor = new ActionProcessor();
  private lateDataListener?: LateDataListener;
  private settings = storySettings.configMap;
  /** What definitions say is selected, of blocks that were drawn again over a choice. */
  private ownSelections?: Map<BlockDefinition, unknown>;

  /** The processor of the latest story. */
  static getInstance() {
    StoryProcessor.current ??= new StoryProcessor();
    return StoryProcessor.current;
  }

  static getNewInstance() {
    StoryProcessor.current = new StoryProcessor();
    return StoryProcessor.current;
  }

  start(options: ProcessingOptions) {
    const { story, texts, customizationOptions = {}, lateDataListener } = options;
    StoryProcessor.current = this;
    this.settings = storySettings.copyMap();
    for (const [key, value] of Object.entries(customizationOptions)) storySettings.setConfig(key, value);
    this.storyDefinition = story;
    this.texts = texts;
    this.lateDataListener = lateDataListener;
    this.model = new StoryModel(this, options);
    // Scripts of hosts read the open story's data here.
    Object.assign(globalThis, { model: this.model });
    this.initProcessors(story);
    this.initActions(story);
  }

  /** The story closes. Scripts of hosts can still read its data, but these no longer keep its page in memory. */
  end() {
    this.lateDataListener = undefined;
  }

  /** Puts the language, formats and currency of this story in force: another one may have worked meanwhile. */
  resume() {
    storySettings.configMap = this.settings;
  }

  /** Works everything out anew, after something was written into the facts. What the customer chose stays chosen. */
  renew() {
    this.resume();
    this.ownSelections ??= new Map();
    this.model.forgetValues();
  }

  private initProcessors({ dialogs }: StoryDefinition) {
    this.dialogs = Object.create(null);
    for (const { id, class: className, blocks = [] } of dialogs) {
      // Of two dialogs with one id the story shows the first.
      if (id in this.dialogs) continue;
      const processors = blocks.map((block, position) => this.createProcessor(block, id, position));
      this.dialogs[id] = { class: className, processors };
    }
  }

  private initActions({ actions = [] }: StoryDefinition) {
    this.actions = Object.create(null);
    for (const action of actions) this.actions[action.actionId] = action;
  }

  /** A processor for any block that uses the texts of a dialog, or nothing for a type that has none. */
  createProcessor(config: BlockDefinition, dlgId: string, blockIndex?: number): BlockProcessor | undefined {
    const Processor = processors.get(config.type);
    if (!Processor) {
      logger.debug(`createProcessor() - invalid processor type '${config.type}'`);
      return undefined;
    }
    const processor = new Processor(this, config, this.findTexts(dlgId), this.model, dlgId, blockIndex);
    return this.attempt(processor, () => {
      processor.initProcessor();
      return processor;
    });
  }

  /** The texts of a dialog in the story's language, and in English those that it lacks. */
  private findTexts(dlgId: string) {
    const texts = readOwn(this.texts, dlgId);
    return texts && { ...texts.en, ...texts[storySettings.configMap.lang] };
  }

  /** What a block of a dialog draws now; nothing when it is hidden or has nothing to show. */
  processBlockConfig(dlgId: string, blockIndex: number) {
    const processor = this.dialogs[dlgId]?.processors[blockIndex];
    return processor && this.processBlock(processor);
  }

  /** A block that fails is left out, and the rest of the story goes on. */
  private attempt<T>(processor: BlockProcessor, step: () => T) {
    try {
      return step();
    } catch (failure) {
      const message = "PBlockProcessorManager.processBlock() Error: not showing block. Error Message: ";
      this.reportFailure(message, failure, processor);
      return undefined;
    }
  }

  private processBlock(processor: BlockProcessor) {
    const { config, dlgId } = processor;
    const message =
      "PBlockProcessorManager.processBlock() Error: Failed to evaluate showIf property, not showing block. Error Message: ";
    if (config.showIf && !this.evaluate(config.showIf, message, processor)) return undefined;
    this.evaluateDefault(config, dlgId);
    return this.layOut(processor);
  }

  /** The layout data of a block whose conditions and default are settled. */
  layOut(processor: BlockProcessor) {
    processor.layout = this.attempt(processor, () => processor.processData());
    return processor.layout;
  }

  /** The layout data of every block of a dialog that is shown. */
  processBlocks({ id, blocks = [] }: DialogDefinition) {
    return blocks.flatMap((_block, position) => this.processBlockConfig(id, position) ?? []);
  }

  /** The layout data of the whole story, one column box for each dialog. */
  process(): ColumnBoxLayout[] {
    return Object.values(this.dialogs).map((dialog) => {
      const blocks = dialog.processors.flatMap(
        (processor) => (processor && this.processBlock(processor)) ?? [],
      );
      return {
        type: "h-box",
        class: dialog.class ?? "pstory-dialog-frame",
        columns: [{ width: 12, blocks }],
      };
    });
  }

  /**
   * Notes how every block looks for one combination of choices. Tools that prepare a story for all combinations call
   * this for each of them; `blocksMap` then has, for each block, its looks and the combinations that lead to them.
   */
  processPermutations(
    blocksMap: Record<string, LayoutVariant[]>,
    permutationItem: readonly unknown[],
    varsArray: readonly unknown[],
  ) {
    const choices = permutationItem.slice(0, varsArray.length);
    for (const [dlgId, dialog] of Object.entries(this.dialogs)) {
      for (const [position, processor] of dialog.processors.entries()) {
        const layout = processor && this.processBlock(processor);
        if (!layout) continue;
        try {
          const value = JSON.stringify(layout);
          const key = `${dlgId},${dialog.class ?? null},${layout.id ?? position}`;
          const variants = blocksMap[key] ?? [];
          const known = variants.find((variant) => variant.value === value);
          if (known) known.selectorValues.push(choices);
          else blocksMap[key] = [...variants, { selectorValues: [choices], value }];
        } catch {
          logger.debug("<< Permutation Not Available >>: ");
        }
      }
    }
  }

  /** Settles what is selected in a block: the customer's choice, else the default, else what the definition says. */
  evaluateDefault(config: BlockDefinition, dlgId: string) {
    const chosen = this.getBlockVarValue(config);
    if (chosen !== null && chosen !== undefined) {
      const { ownSelections } = this;
      if (ownSelections && !ownSelections.has(config)) ownSelections.set(config, config.selected);
      config.selected = chosen;
      return;
    }
    const message = `PBlockProcessorManager.evaluateDefault() Error: Failed to evaluate ${config.type} block's default expression. Error message: `;
    const value = config.default && this.evaluate(config.default, message, { config, dlgId });
    if (!value) return;
    config.selected = value;
    this.setBlockVarValue(config, value);
  }

  getBlockVarValue({ var: variable }: Pick<BlockDefinition, "var">) {
    return variable ? this.model.getVarValue(variable) : undefined;
  }

  /** Keeps the customer's choice in the block's variable. */
  setBlockVarValue({ var: variable }: Pick<BlockDefinition, "var">, value: unknown) {
    if (variable) this.model.setVarValue(variable, value);
  }

  /** Forgets the customer's choice in a block that is taken off the page; a toggle stays as it was set. */
  resetVariables(config: BlockDefinition) {
    const { var: variable } = config;
    if (!variable || this.model.varValuesForSave[variable]) return;
    if (this.ownSelections?.has(config)) {
      config.selected = this.ownSelections.get(config);
      this.ownSelections.delete(config);
    }
    this.model.varValues[variable] = null;
    this.model.forgetValues();
  }

  getModel() {
    return this.model;
  }

  /** A story action with everything in it evaluated now; `context` is the option that raised it. */
  getAction({ actionId, context }: { actionId: string; context?: unknown }) {
    const action = this.actions[actionId];
    if (!action) {
      logger.error(`PBlockProcessorManager.getAction() Error: action ${actionId}doesn't exist.`);
      return undefined;
    }
    const position = `story '${this.storyDefinition?.storyId}', action '${actionId}'`;
    const report: ReportFailure = (message, failure) => {
      logger.error(`${message}${(failure as Error).message} (${position})`);
    };
    return this.actionProcessor.processAction(action, context, this.model, report);
  }

  /** All actions of the story, each with the block data of the same position as its context. */
  processActions(processedBlocks: readonly unknown[]) {
    const actions = Object.values(this.actions);
    return actions.map((action, i) =>
      this.actionProcessor.processAction(action, processedBlocks[i], this.model),
    );
  }

  /** The server has answered a block's query: the open story draws this block again. */
  handleQueryData(data: unknown, block: BlockProcessor) {
    const { layout: former } = block;
    // An answer for a story that was replaced meanwhile is not shown.
    if (block.model !== this.model || !former) return;
    this.resume();
    try {
      block.layout = block.doProcessData(data);
      this.lateDataListener?.handleQueryData(block.layout, former);
    } catch (failure) {
      this.reportFailure("PBlockProcessorManager.handleQueryData() Error: ", failure, block);
    }
  }

  /** The server has refused a block's query, or never got it, or has sent data that can't be read. */
  handleQueryFailure(reason: unknown, block: BlockProcessor, onRetry: () => void) {
    if (block.model !== this.model || !block.layout) return;
    const { status, statusMessage = `status ${status}` } = Object(reason) as ServerReply;
    const message = isPlainMap(reason) ? statusMessage : reason;
    this.reportFailure("The data of a block did not come: ", message, block);
    this.lateDataListener?.handleQueryFailure(block.layout, onRetry);
  }

  /** The value of an expression; a failure is logged and gives nothing. */
  evaluate(
    expression: unknown,
    message: string,
    position: BlockPosition,
    context: unknown = this.model,
    parent?: unknown,
  ) {
    try {
      // A story may write a fixed value as it is: 2, or true.
      const compiled = expression instanceof Expression ? expression : new Expression(String(expression));
      return compiled.eval(context, parent, withoutLog);
    } catch (failure) {
      this.reportFailure(message, failure, position);
      return undefined;
    }
  }

  reportFailure(message: string, failure: unknown, { config, dlgId, index }: BlockPosition) {
    const { message: reason = failure, stack = "" } = Object(failure) as Partial<Error>;
    const position = `story '${this.storyDefinition?.storyId}', dialog '${dlgId}', block '${config.id ?? index ?? config.index}' of type '${config.type}'`;
    logger.error(`${message}${reason}${stack && `\n${stack}`} (${position})`);
  }
}
