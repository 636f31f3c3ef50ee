import { isPlainMap, logger, readOwn, type ServerReply, storySettings } from "#core";
import { ActionProcessor } from "./action-processor";
import {
  type BlockPosition,
  type BlockProcessor,
  type ProcessorHost,
  processorClasses,
  processorNames,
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
import { Expression, isAbsent, isMissingValue, type ReportFailure, toText } from "./expressions";
import { StoryModel } from "./model";

interface DialogProcessors {
  class?: string;
  /** By the block's position; `undefined` for a block that needs no processing. */
  processors: (BlockProcessor | undefined)[];
}

/** One layout of a block, as JSON, and the choices of the customer for which the block has it. */
interface LayoutVariant {
  selectorValues: unknown[][];
  value: string;
}

/**
 * Prepares everything that a story shows and does: the layout data of its blocks, the customer's choices, and its
 * actions. Each story has one.
 */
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

  /** The processor of the latest story. */
  static getInstance() {
    StoryProcessor.current ??= new StoryProcessor();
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

  /**
   * Called when the story closes. Scripts of hosts can still read its data, so these must not keep its page in memory.
   */
  end() {
    this.lateDataListener = undefined;
  }

  /**
   * Restores the language, formats and currency of this story: another story may have changed the settings meanwhile.
   * Called first wherever something from outside continues the story: a customer, a timer, a reply, a host.
   */
  restoreSettings() {
    storySettings.configMap = this.settings;
  }

  private initProcessors({ dialogs }: StoryDefinition) {
    this.dialogs = Object.create(null);
    for (const { id, class: className, blocks = [] } of dialogs) {
      // If two dialogs have the same id, the story shows the first.
      if (id in this.dialogs) continue;
      const processors = blocks.map((block, position) => this.createProcessor(block, id, position));
      this.dialogs[id] = { class: className, processors };
    }
  }

  private initActions({ actions = [] }: StoryDefinition) {
    this.actions = Object.create(null);
    for (const action of actions) this.actions[action.actionId] = action;
  }

  /** A processor for a block with the texts of a dialog, or `undefined` if its type has none. */
  createProcessor(config: BlockDefinition, dlgId: string, blockIndex?: number): BlockProcessor | undefined {
    const Processor = processorClasses[processorNames.get(config.type) ?? ""];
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

  /** The texts of a dialog in the story's language, also those that are numbers. Missing ones are in English. */
  findTexts(dlgId: string): Record<string, string> {
    const { en, [storySettings.configMap.lang]: own } = readOwn(this.texts, dlgId) ?? {};
    return Object.fromEntries(Object.entries({ ...en, ...own }).map(([id, text]) => [id, toText(text)]));
  }

  /** The current layout data of a block; `undefined` if it is hidden or has nothing to show. */
  processBlockConfig(dlgId: string, blockIndex: number) {
    const processor = this.dialogs[dlgId]?.processors[blockIndex];
    return processor && this.processBlock(processor);
  }

  /** A block that fails is left out. The rest of the story is shown. */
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

  /** The layout data of a block. Its condition and its default choice are already evaluated. */
  layOut(processor: BlockProcessor) {
    const chosen = this.getBlockVarValue(processor.config);
    // What was chosen before the block is first shown, as in a teaser, returns when later choices are dropped.
    if (chosen && !processor.layout) processor.config.selected = chosen;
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

  /** Selects the default of a block if nothing is chosen in it. Containers call this before they make its processor. */
  evaluateDefault(config: BlockDefinition, dlgId: string) {
    if (this.getBlockVarValue(config) != null) return;
    const message = `PBlockProcessorManager.evaluateDefault() Error: Failed to evaluate ${config.type} block's default expression. Error message: `;
    const value = config.default && this.evaluate(config.default, message, { config, dlgId });
    if (!value || isAbsent(value)) return;
    config.selected = value;
    this.setBlockVarValue(config, value);
  }

  getBlockVarValue({ var: variable }: Pick<BlockDefinition, "var">) {
    return variable ? this.model.getVarValue(variable) : undefined;
  }

  /** Stores the customer's choice in the block's variable. */
  setBlockVarValue({ var: variable }: Pick<BlockDefinition, "var">, value: unknown) {
    if (variable) this.model.setVarValue(variable, value);
  }

  /** Resets the customer's choice in a block that is removed from the page. Toggles keep theirs. */
  resetVariables({ var: variable }: Pick<BlockDefinition, "var">) {
    if (!variable || this.model.varValuesForSave[variable]) return;
    this.model.varValues[variable] = null;
    this.model.forgetValues();
  }

  getModel() {
    return this.model;
  }

  /** An action of the story with the current values of its expressions; `context` is the option that started it. */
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

  /** The server has answered a block's query: the open story draws this block again. */
  handleQueryData(data: unknown, block: BlockProcessor) {
    const { layout: previous } = block;
    // The reply may be for a story that was replaced meanwhile.
    if (block.model !== this.model || !previous) return;
    this.restoreSettings();
    try {
      block.layout = block.doProcessData(data);
      this.lateDataListener?.handleQueryData(block.layout, previous);
    } catch (failure) {
      this.reportFailure("PBlockProcessorManager.handleQueryData() Error: ", failure, block);
    }
  }

  /** The server has refused a block's query, or never got it, or has sent data that can't be read. */
  handleQueryFailure(reason: unknown, block: BlockProcessor, onRetry: () => void) {
    if (block.model !== this.model || !block.layout) return;
    const { status, statusMessage = `status ${status}` } = Object(reason) as ServerReply;
    const message = isPlainMap(reason) ? statusMessage : reason;
    this.reportFailure("The data of a block could not be loaded: ", message, block);
    this.lateDataListener?.handleQueryFailure(block.layout, onRetry);
  }

  /** The value of an expression, or null if the data have none. A failure is logged, and the result is `undefined`. */
  evaluate(
    expression: unknown,
    message: string,
    position: BlockPosition,
    context: unknown = this.model,
    parent?: unknown,
  ) {
    const isCompiled = expression instanceof Expression;
    // A story may have a fixed value instead of a text: 2, or true.
    const text = isCompiled ? expression.str : String(expression);
    try {
      return (isCompiled ? expression : new Expression(text)).eval(context, parent, withoutLog);
    } catch (failure) {
      if (isMissingValue(failure, text, [context, parent])) return null;
      this.reportFailure(message, failure, position);
      return undefined;
    }
  }

  reportFailure(message: string, failure: unknown, { config, dlgId, index }: BlockPosition) {
    const { message: reason = failure, stack = "" } = Object(failure) as Partial<Error>;
    const position = `story '${this.storyDefinition?.storyId}', dialog '${dlgId}', block '${config.id ?? index ?? config.index}' of type '${config.type}'`;
    logger.error(`${message}${reason}${stack && `\n${stack}`} (${position})`);
  }

  // For hosts

  static getNewInstance() {
    StoryProcessor.current = new StoryProcessor();
    return StoryProcessor.current;
  }

  /**
   * Adds the layout data of every block for one combination of choices. Tools that prepare a story for all combinations
   * call this for each of them. `blocksMap` then has, for each block, its layouts and the combinations for each.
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

  /** All actions of the story. The context of each is the block data at the same position. */
  processActions(processedBlocks: readonly unknown[]) {
    const actions = Object.values(this.actions);
    return actions.map((action, i) =>
      this.actionProcessor.processAction(action, processedBlocks[i], this.model),
    );
  }
}
