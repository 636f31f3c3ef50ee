import type { BlockProcessor, ProcessorHost } from "./blocks/block-processor";
import type {
  BlockDefinition,
  BlockLayout,
  DataSource,
  ProcessingOptions,
  StoryDefinition,
  StoryTexts,
} from "./contracts";

/** The entry to story processing: takes a story's data once, then answers for its blocks, choices and actions. */
export class StoryProcessor implements ProcessorHost {
  private static current?: StoryProcessor;

  storyDefinition?: StoryDefinition;
  texts?: StoryTexts;
  model?: DataSource;

  /** The page has one story processor; each story start fills it anew. */
  static getInstance() {
    StoryProcessor.current ??= new StoryProcessor();
    return StoryProcessor.current;
  }

  static getNewInstance() {
    StoryProcessor.current = new StoryProcessor();
    return StoryProcessor.current;
  }

  start(options: ProcessingOptions) {
    this.storyDefinition = options.story;
    this.texts = options.texts;
  }

  /** A processor for a block outside the story's own dialogs, or nothing for a type that needs none. */
  createProcessor(
    _config: BlockDefinition,
    _dlgId: string,
    _blockIndex?: number,
  ): BlockProcessor | undefined {
    return undefined;
  }

  /** What a block of a dialog draws now; nothing when it is hidden or has nothing to show. */
  processBlockConfig(_dlgId: string, _blockIndex: number): BlockLayout | undefined {
    return undefined;
  }

  evaluateDefault(_config: BlockDefinition) {}

  getBlockVarValue(_config: BlockDefinition): unknown {
    return undefined;
  }

  /** Keeps the customer's choice in the block's variable. */
  setBlockVarValue(_config: BlockDefinition, _value: unknown) {}

  /** Forgets the customer's choice in a block that is taken off the page. */
  resetVariables(_config: BlockDefinition) {}

  getModel() {
    return this.model;
  }

  /** A story action with everything in it worked out for this moment; `context` is the option that raised it. */
  getAction(_params: { actionId: string; context?: unknown }): Record<string, unknown> | undefined {
    return undefined;
  }
}
