import type { BlockDefinition, BlockLayout, DataSource } from "../contracts";
/** What a processor asks of the story processor that made it. */
export interface ProcessorHost {
  createProcessor(config: BlockDefinition, dlgId: string, blockIndex?: number): BlockProcessor | undefined;
  evaluateDefault(config: BlockDefinition): void;
  setBlockVarValue(config: BlockDefinition, value: unknown): void;
}

/** Turns the definition of one block into what the block draws, over the data that the story has at this moment. */
export class BlockProcessor {
  constructor(
    readonly parent: ProcessorHost,
    readonly config: BlockDefinition,
    readonly texts: Readonly<Record<string, string>> | undefined,
    readonly model: DataSource,
    readonly dlgId: string,
    readonly index?: number,
  ) {}

  /** The layout data, or nothing when the block has nothing to show. */
  processData(): BlockLayout | undefined {
    return { ...this.config };
  }
}
