import type { BlockDefinition } from "../contracts";
import { Future } from "../tables";
import type { PModel } from "./model";

/** The block, as its processor holds it, whose source is a query. */
export interface QueryBlock {
  readonly config: BlockDefinition;
}

/** One request for the data of a block that the story came without. */
export class PQuery {
  readonly queryName?: unknown;
  /** The values that the request carries, by the name the server knows them under. */
  readonly queryParams: Record<string, unknown> = {};

  constructor(
    readonly block: QueryBlock,
    readonly model: PModel,
  ) {
    this.queryName = block.config.queryName;
  }

  /** Asks for the data, which comes later; null where nobody can be asked. */
  getData() {
    return Future;
  }
}
