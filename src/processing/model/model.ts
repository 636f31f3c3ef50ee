import type { DataSource, LookupOptions, ProcessingOptions } from "../contracts";
import { PDataSource } from "../tables";
import type { QueryBlock } from "./query";

/** Whoever made the model: it turns the answer of a block's query into new layout data. */
export interface QueryAnswerListener {
  handleQueryData(data: unknown, block: QueryBlock): void;
}

export type ModelOptions = Pick<ProcessingOptions, "facts" | "expressions" | "externalParams" | "insightId">;

type Values = Record<string, unknown>;

/**
 * The scope of a story: every name that its expressions may use. Variables come first, then what the host passed,
 * then the facts, then the named expressions.
 */
export class PModel extends PDataSource<Values> implements DataSource {
  readonly facts: Values;
  readonly expressions: Record<string, string>;
  readonly externalParams: Values;
  /** What the customer chose, by variable. */
  readonly varValues: Values = Object.create(null);
  /** Variables that keep their value when the story goes back before them. */
  readonly varValuesForSave: Record<string, boolean> = Object.create(null);

  constructor(
    readonly parent: QueryAnswerListener | null,
    { facts = {}, expressions = {}, externalParams = {} }: ModelOptions = {},
  ) {
    super(facts);
    this.facts = facts;
    this.expressions = expressions;
    this.externalParams = externalParams;
  }

  /** The value of a name, or null. */
  override get(_name: string, _options?: LookupOptions): unknown {
    return null;
  }

  getVarValue(name: string) {
    return this.varValues[name];
  }

  setVarValue(name: string, value: unknown) {
    this.varValues[name] = value || null;
  }

  /** Calls back with all variables whenever one of them was set. */
  addListener(_listener: unknown, _callback: (variables: Values) => void) {}

  /** The data of a block's source: an expression, or "query" for data that the server is asked for. */
  fetchFromSrc(_block: QueryBlock, _source: string): unknown {
    return null;
  }

  /** Works every name out anew: something wrote into the facts. */
  forgetValues() {}
}
