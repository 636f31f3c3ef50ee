import { type PlainMap, quorvane, type ServerReply } from "#core";
import { type BlockDefinition, type StoryScope, withoutLog } from "../contracts";
import { Expression } from "../expressions";
import { lateData } from "../tables";

/** The fields of a processor that a query needs. */
export interface QueryBlock {
  readonly config: BlockDefinition;
  /** The latest query of the block. Replies to earlier ones are ignored. */
  query?: object;
}

/** The story model evaluates the parameters and gets the reply. */
export interface QueryModel extends StoryScope {
  readonly insightId?: string;
  handleQuery(query: Query, reply?: ServerReply): void;
  handleQueryFailure(query: Query, reason: unknown): void;
}

interface QueryParameter {
  paramName: string;
  /** Expression for the value that is sent. */
  varName: string;
}

/**
 * A block's request for data that did not come with the story. Several blocks may wait for replies at the same time.
 */
export class Query {
  readonly queryName: unknown;
  readonly queryParams: PlainMap;
  /** The data in the server's reply. */
  answer?: unknown;
  /** The block was drawn without its data. */
  isLate = false;

  constructor(
    readonly block: QueryBlock,
    readonly model: QueryModel,
  ) {
    const { queryName, queryParams } = block.config;
    this.queryName = queryName;
    const values = ((queryParams ?? []) as QueryParameter[]).map(
      ({ paramName, varName }): [string, unknown] => [
        paramName,
        new Expression(varName).eval(model, null, withoutLog),
      ],
    );
    this.queryParams = Object.fromEntries(values.filter(([, value]) => value));
  }

  /**
   * Sends the request. Returns the data if the reply is there at once, as with stored replies, or else the placeholder.
   */
  getData(): unknown {
    if (!quorvane.pserverProxy) return null;
    const { queryName, queryParams } = this;
    this.block.query = this;
    quorvane.getQueryData(
      { id: this.model.insightId, queryName, queryParams },
      (reply) => this.model.handleQuery(this, reply),
      (error) => this.model.handleQueryFailure(this, error),
    );
    this.isLate = this.answer === undefined;
    return this.isLate ? lateData : this.answer;
  }
}
