import { type PlainMap, quorvane, type ServerReply } from "#core";
import { type BlockDefinition, type StoryScope, withoutLog } from "../contracts";
import { Expression } from "../expressions";
import { lateData } from "../tables";

/** The processor of a block, as far as a query needs it. */
export interface QueryBlock {
  readonly config: BlockDefinition;
  /** The latest query of the block. Only its answer counts. */
  query?: object;
}

/** The model in which its parameters are evaluated, and which gets the answer. */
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

/** A block's request for data that did not come with the story. It keeps its block: another may ask before the answer. */
export class Query {
  readonly queryName: unknown;
  readonly queryParams: PlainMap;
  /** What the server answered. */
  answer?: unknown;
  /** The block shows that its data comes later. */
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

  /** Asks the server. Gives the answer if it is there at once, as from canned replies, or else the placeholder. */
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
