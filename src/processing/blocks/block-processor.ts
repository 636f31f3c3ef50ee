import { isGiven, isPlainMap, logger, type PlainMap, published, readOwn } from "#core";
import type { BlockDefinition, BlockLayout } from "../contracts";
import { textClass } from "../expressions";
import type { StoryModel } from "../model";

/** The public names of processors by the type of block. Families of blocks add theirs. */
export const processorNames = new Map<string, string>();

/** All processors by their public names. Hosts replace them here. */
export const processorClasses = published.processor as Record<string, ProcessorClass | undefined>;

export type ProcessorClass = new (...args: ConstructorParameters<typeof BlockProcessor>) => BlockProcessor;

/** Where a block is in the story, for the log. */
export interface BlockPosition {
  config: BlockDefinition;
  dlgId: string;
  index?: number;
}

/** The methods of the story processor that processors of blocks call. */
export interface ProcessorHost {
  createProcessor(config: BlockDefinition, dlgId: string, blockIndex?: number): BlockProcessor | undefined;
  evaluateDefault(config: BlockDefinition, dlgId: string): void;
  layOut(processor: BlockProcessor): BlockLayout | undefined;
  setBlockVarValue(config: BlockDefinition, value: unknown): void;
  evaluate(
    expression: unknown,
    message: string,
    position: BlockPosition,
    context?: unknown,
    parentContext?: unknown,
  ): unknown;
  reportFailure(message: string, failure: unknown, position: BlockPosition): void;
}

/** Shown instead of a text that the dialog does not have. */
export const noText = "-";

/**
 * Blocks may change their layout, so its maps and lists are copies. The entries of lists are shared with the
 * definition.
 */
function copyValue(value: unknown) {
  if (Array.isArray(value)) return [...value];
  return isPlainMap(value) ? copyConfig(value) : value;
}

function copyConfig(config: PlainMap, skippedKeys: readonly string[] = []): PlainMap {
  const entries = Object.entries(config).filter(([key]) => !skippedKeys.includes(key));
  return Object.fromEntries(entries.map(([key, value]) => [key, copyValue(value)]));
}

/**
 * A copy of a definition whose `selected` is the choice in the story's model, else the default, else the selection in the
 * definition. Setting it also changes the model.
 */
function withChoice(definition: BlockDefinition, model: StoryModel): BlockDefinition {
  const { var: variable } = definition;
  if (!variable) return { ...definition };
  /** Counts until the customer chooses, and again when the choice is dropped. */
  let { selected: initial } = definition;
  return {
    ...definition,
    get selected() {
      return model.getVarValue(variable) ?? initial;
    },
    set selected(value) {
      initial = value;
      model.setVarValue(variable, value);
    },
  };
}

/** Makes the layout data of one block from its definition and the current data of the story. */
export class BlockProcessor {
  readonly config: BlockDefinition;
  /** The latest layout data. */
  layout?: BlockLayout;
  /** The latest request for data that the block has made. */
  query?: object;

  constructor(
    readonly parent: ProcessorHost,
    definition: BlockDefinition,
    /** The texts of the dialog in the story's language, by text id. */
    readonly texts: Readonly<Record<string, string>> | undefined,
    readonly model: StoryModel,
    readonly dlgId: string,
    readonly index?: number,
  ) {
    this.config = withChoice(definition, model);
  }

  /** Logs a failure with the block's position in the story. */
  protected readonly report = (message: string, failure: unknown) =>
    this.parent.reportFailure(message, failure, this);

  /** Called once, right after the constructor. */
  initProcessor() {}

  /** The layout data, or nothing when the block has nothing to show. */
  processData(): BlockLayout | undefined {
    return this.startLayout();
  }

  /** The layout data once the server has answered the query of the block. */
  doProcessData(_data: unknown): BlockLayout {
    throw new Error(
      `Quorvane.processor.BlockProcessor.doProcessData - Not implemented for block class '${this.config.type}'`,
    );
  }

  /**
   * The first fields of the layout: a copy of the definition, without the keys that only processors read. The selection
   * is stored in the block's variable, since texts of the block may name it.
   */
  protected startLayout(...readKeys: string[]) {
    const layout = copyConfig(this.config, ["showIf", ...readKeys]) as BlockLayout;
    this.setDefaultSelectedValue();
    return layout;
  }

  /**
   * The text of a text id. The values of its tokens come from the context or, if that lacks a name, from the parent
   * context.
   */
  processText(textId: unknown, context: unknown = this.model, parentContext?: unknown): string {
    const text = this.getText(textId);
    if (text) return text.process(context, parentContext);
    if (isGiven(textId) && this.findText(textId) === undefined)
      logger.debug(`The dialog '${this.dlgId}' has no text '${textId}'`);
    return noText;
  }

  /** The texts for those of the keys that have a text id. Empty ids give empty texts. */
  protected processTexts<Key extends string>(
    holder: PlainMap,
    keys: readonly Key[],
    context?: unknown,
    parentContext?: unknown,
  ) {
    const texts: Partial<Record<Key, string>> = {};
    for (const key of keys) {
      const textId = holder[key];
      if (textId != null) texts[key] = textId ? this.processText(textId, context, parentContext) : "";
    }
    return texts;
  }

  getText(textId: unknown, Template = textClass()) {
    const text = this.findText(textId);
    return text ? new Template(text, this.model, this.report) : undefined;
  }

  /** A text of the story with its tokens. */
  protected findText(textId: unknown) {
    return readOwn(this.texts, String(textId));
  }

  /**
   * The value of an expression in a context, by default the story; null if the data have none. A failure is logged, and
   * the result is `undefined`.
   */
  protected evaluate(expression: unknown, message: string, context?: unknown, parentContext?: unknown) {
    return this.parent.evaluate(expression, message, this, context, parentContext);
  }

  /**
   * The data of a source that the definition names; the placeholder `lateData` while it is requested from the server.
   */
  protected readSource(src: unknown) {
    return this.model.fetchFromSrc(this, src as string, this.report);
  }

  /** The value that the block's variable gets for a selected value. */
  getRealValue(value: unknown) {
    return value;
  }

  setDefaultSelectedValue(selected = this.config.selected) {
    this.parent.setBlockVarValue(this.config, this.getRealValue(selected));
  }

  // Scripts of hosts call the next two to select a value and to pass data.

  setSelectedValue(value: unknown) {
    this.config.selected = value;
  }

  handleQueryData(data: unknown) {
    return this.doProcessData(data);
  }
}
