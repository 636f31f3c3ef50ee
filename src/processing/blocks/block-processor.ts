import { isGiven, isPlainMap, logger, type PlainMap, readOwn } from "#core";
import type { BlockDefinition, BlockLayout } from "../contracts";
import { TextTemplate } from "../expressions";
import type { StoryModel } from "../model";

/** Which processor prepares which type of block. Families of blocks bring theirs. */
export const processors = new Map<string, ProcessorClass>();

export type ProcessorClass = new (...args: ConstructorParameters<typeof BlockProcessor>) => BlockProcessor;

/** Where a block is in the story, for the log. */
export interface BlockPosition {
  config: BlockDefinition;
  dlgId: string;
  index?: number;
}

/** What a processor asks of the story processor that made it. */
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

/** Shown where a dialog has no text under an id. */
export const noText = "-";

/** The page may change a layout, so its maps and lists are new; what lists hold is shared with the definition. */
function copyValue(value: unknown) {
  if (Array.isArray(value)) return [...value];
  return isPlainMap(value) ? copyConfig(value) : value;
}

function copyConfig(config: PlainMap, skippedKeys: readonly string[] = []): PlainMap {
  const entries = Object.entries(config).filter(([key]) => !skippedKeys.includes(key));
  return Object.fromEntries(entries.map(([key, value]) => [key, copyValue(value)]));
}

/** Turns the definition of one block into what the block draws, over the data that the story has at this moment. */
export class BlockProcessor {
  /** What the block draws at the moment. */
  layout?: BlockLayout;
  /** The latest request for data that the block has made. */
  query?: object;

  constructor(
    readonly parent: ProcessorHost,
    /** The definition itself, not a copy: it keeps what is selected from one processing to the next. */
    readonly config: BlockDefinition,
    /** The texts of the dialog in the story's language, by text id. */
    readonly texts: Readonly<Record<string, string>> | undefined,
    readonly model: StoryModel,
    readonly dlgId: string,
    readonly index?: number,
  ) {}

  /** Logs a failure with the block's position in the story. */
  protected readonly report = (message: string, failure: unknown) =>
    this.parent.reportFailure(message, failure, this);

  /** Runs once, right after the processor was made. */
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

  /** The definition's copy, from which the layout grows, without the keys that only the processing reads. */
  protected startLayout(...readKeys: string[]) {
    this.setDefaultSelectedValue();
    return copyConfig(this.config, ["showIf", ...readKeys]) as BlockLayout;
  }

  /** The text of a text id, its tokens filled in from the context and, for names that it lacks, its parent. */
  processText(textId: unknown, context: unknown = this.model, parentContext?: unknown): string {
    const text = this.getText(textId);
    if (text) return text.process(context, parentContext);
    if (isGiven(textId) && this.findText(textId) === undefined)
      logger.debug(`The dialog '${this.dlgId}' has no text '${textId}'`);
    return noText;
  }

  /** The texts under those of the keys that hold a text id; an empty one instead of any other empty value. */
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

  getText(textId: unknown, Template = TextTemplate) {
    // A text that is a figure may come as a number.
    const text = String(this.findText(textId) ?? "");
    return text ? new Template(text, this.model, this.report) : undefined;
  }

  /** A text as the story wrote it, tokens included. */
  protected findText(textId: unknown) {
    return readOwn(this.texts, String(textId));
  }

  /** The value of an expression over the context, by default the story. A failure is logged and gives nothing. */
  protected evaluate(expression: unknown, message: string, context?: unknown, parentContext?: unknown) {
    return this.parent.evaluate(expression, message, this, context, parentContext);
  }

  /** The data of a source that the definition names; the placeholder `lateData` while the server is asked for it. */
  protected readSource(src: unknown) {
    return this.model.fetchFromSrc(this, src as string, this.report);
  }

  /** What the block's variable keeps for a selected value. */
  getRealValue(value: unknown) {
    return value;
  }

  setDefaultSelectedValue() {
    this.parent.setBlockVarValue(this.config, this.getRealValue(this.config.selected));
  }

  // Scripts of hosts that hold a processor select values and hand in data by the next two.

  setSelectedValue(value: unknown) {
    this.config.selected = value;
  }

  handleQueryData(data: unknown) {
    return this.doProcessData(data);
  }
}
