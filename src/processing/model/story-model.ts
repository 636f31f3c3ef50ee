import { hasOwn, isPlainMap, logger, type PlainMap, readOwn, type ServerReply } from "#core";
import {
  type FactTable,
  type LookupOptions,
  type ProcessingOptions,
  type StoryScope,
  withoutLog,
} from "../contracts";
import { compiledTexts, Expression, logFailure } from "../expressions";
import { allowedNames, Fact, NamedData, storyCache, TypedTable } from "../tables";
import { Query, type QueryBlock } from "./query";

/** Makes new layout data for a block when the reply to its query comes. */
export interface QueryAnswerListener {
  handleQueryData(data: unknown, block: QueryBlock): void;
  handleQueryFailure(reason: unknown, block: QueryBlock, onRetry: () => void): void;
}

export type ModelOptions = Pick<ProcessingOptions, "facts" | "expressions" | "externalParams" | "insightId">;

const modelNames = allowedNames(
  "facts expressions varValues varValuesForSave externalParams data getData get getVarValue",
);

/** The data in the server's reply to a query, or `undefined` if it has none. */
function readAnswer(reply?: ServerReply) {
  const story = reply?.story;
  return readOwn(readOwn(story, hasOwn(story, "insightFacts") ? "insightFacts" : "facts"), "query");
}

/**
 * The values of all names that a story's expressions may use: first the customer's choices, then the host's parameters,
 * the facts, and the named expressions.
 */
export class StoryModel extends NamedData<PlainMap> implements StoryScope {
  readonly facts: PlainMap;
  readonly expressions: Record<string, string>;
  readonly externalParams: PlainMap;
  readonly insightId?: string;
  /** The name of a fact that the story needs but that can't be read. */
  unreadableFact?: string;
  /** The customer's choices, by variable; null after a choice was reset. */
  readonly varValues: PlainMap = Object.create(null);
  /** The variables that keep their value when the customer goes back in the story. */
  readonly varValuesForSave: Record<string, boolean> = Object.create(null);

  /** The facts, and under "query" the latest answer to a query. */
  private readonly factsConfigs: PlainMap = Object.create(null);
  /** The values of names, until a variable or a fact changes. If a name has no value, this is the error. */
  private readonly cache = new Map<string, unknown>();
  /** The names that are being evaluated. A name in its own expression has no value there. */
  private readonly namesInEvaluation = new Set<string>();
  private readonly listeners: [listener: unknown, callback: (variables: PlainMap) => void][] = [];

  constructor(
    readonly parent: QueryAnswerListener | null,
    { facts, expressions, externalParams, insightId }: ModelOptions = {},
  ) {
    super(facts ?? {});
    this.facts = this.data;
    this.expressions = expressions ?? {};
    this.externalParams = externalParams ?? {};
    this.insightId = insightId;
    Object.assign(this.factsConfigs, facts);
    storyCache.clear();
    compiledTexts.clear();
  }

  /** The value of a name, or null. */
  override get(name: string, options?: LookupOptions): unknown {
    const value = this.cache.get(name) ?? this.findValue(name, options);
    if (!(value instanceof Error)) return value;
    const call = `PStoryModel.get('${name}')`;
    const message = `${call} Error: Failed to evaluate as expression: \n\t${value.message}`;
    logger.error(message, undefined, options);
    return null;
  }

  /** If a source has an empty value, the next one is asked. */
  private findValue(name: string, options?: LookupOptions) {
    let value = this.varValues[name] || readOwn(this.externalParams, name) || this.readFact(name);
    if (!value) {
      if (this.namesInEvaluation.has(name)) return value ?? null;
      this.namesInEvaluation.add(name);
      try {
        const text = readOwn(this.expressions, name);
        if (text) value = this.evaluateNamed(name, String(text), options);
        value ??= this.evaluateName(name, options);
      } finally {
        this.namesInEvaluation.delete(name);
      }
    }
    this.cache.set(name, value);
    return value;
  }

  protected override get allowedMembers() {
    return modelNames;
  }

  test(name: string) {
    const value = this.get(name, { test: true });
    return { success: Boolean(value), value };
  }

  /** Is this the name of something in the story? It may have no value. */
  override knows(name: string) {
    return (
      name in this.varValues ||
      Boolean(readOwn(this.externalParams, name) || readOwn(this.expressions, name)) ||
      name in this.factsConfigs
    );
  }

  getVarValue(name: string) {
    return this.varValues[name];
  }

  setVarValue(name: string, value: unknown) {
    const chosen = value || null;
    // Every block sets its variable whenever it is processed, mostly to the same value.
    if (this.varValues[name] !== chosen) this.cache.clear();
    this.varValues[name] = chosen;
    for (const [listener, callback] of this.listeners) callback.call(listener, this.varValues);
  }

  /** Clears all computed values. Call it after changing the facts. */
  forgetValues() {
    this.cache.clear();
    storyCache.clear();
  }

  /** The data of a block's source: the value of an expression, or with "query" the reply of the server. */
  fetchFromSrc(block: QueryBlock, source: string, report = logFailure): unknown {
    if (source === "query") return new Query(block, this).getData();
    const expression = new Expression(source);
    try {
      return expression.eval(this, null, withoutLog);
    } catch (failure) {
      report(
        `PStoryModel.fetchFromSrc('${source}') - Error: Failed to evaluate source as expression \n\t`,
        failure,
      );
      return null;
    }
  }

  /** Stores the data of a reply, and updates the block that has requested it if that is already on the page. */
  handleQuery(query: Query, reply?: ServerReply) {
    if (query.block.query !== query) return;
    const data = readAnswer(reply);
    if (!data) {
      this.handleQueryFailure(query, `The answer holds no data: ${JSON.stringify(reply)}`);
      return;
    }
    const type = String(reply?.type);
    try {
      query.answer = this.createObj(type, data, "query");
    } catch (failure) {
      this.handleQueryFailure(query, failure);
      return;
    }
    this.factsConfigs.query = Array.isArray(data) ? { type, data } : { ...data, type };
    this.forgetValues();
    if (query.isLate) this.parent?.handleQueryData(query.answer, query.block);
  }

  handleQueryFailure(query: Query, reason: unknown) {
    const onRetry = () => query.getData();
    // The block may not be drawn yet.
    queueMicrotask(() => {
      if (query.block.query === query) this.parent?.handleQueryFailure(reason, query.block, onRetry);
    });
  }

  /** Makes a fact usable in expressions, as a table, a record, or a single value. */
  private createObj(type: string, data: unknown, name: string): unknown {
    if (type === "PObjList") {
      const table = new TypedTable({ name });
      const { rows, data: objects } = Object(data);
      table.loadObjArray(Array.isArray(data) ? data : (rows ?? objects));
      return table;
    }
    const fact = type === "PTable" ? new TypedTable(data as FactTable) : new Fact(data as FactTable, type);
    fact.name = name;
    return fact instanceof Fact && fact.isPrimitive ? fact.get("value") : fact;
  }

  /** An entry without a type is the value itself. */
  private readFact(name: string) {
    const entry = this.factsConfigs[name];
    const type = isPlainMap(entry) && entry.type;
    if (!type) return entry;
    try {
      return this.createObj(String(type), entry, name);
    } catch (failure) {
      this.unreadableFact = name;
      throw failure;
    }
  }

  private evaluateNamed(name: string, text: string, options?: LookupOptions) {
    const expression = new Expression(text);
    try {
      return expression.eval(this, null, options);
    } catch {
      logger.debug(`PStoryModel.get('${name}') Error - Invalid expression string: '${text}'`);
      logger.debug(
        `PStoryModel.get('${name}') - Error: expression exists but is invalid: 'null'. Trying to evaluate as expression`,
      );
      return null;
    }
  }

  /** The name may itself be an expression, or a function library. */
  private evaluateName(name: string, options?: LookupOptions) {
    try {
      return new Expression(name).eval(this, null, options);
    } catch (failure) {
      return failure;
    }
  }

  // For hosts

  /** Calls back, on the listener, with all variables whenever one of them is set. */
  addListener(listener: unknown, callback: (variables: PlainMap) => void) {
    this.listeners.push([listener, callback]);
  }
}
