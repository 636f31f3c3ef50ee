import type { FactTable } from "./contracts";
import { Expression } from "./expressions/expression";
import { type ModelOptions, OptionModel, StoryModel } from "./model";
import type { TypedTable } from "./tables";

/** A fact that is computed from others. It has a row for each row of its source, and an expression for each column. */
interface SchemaFact {
  name: string;
  type?: string;
  source: string;
  cols: { name: string; expression: string; type?: string | null }[];
}

export interface SchemaFactOptions extends ModelOptions {
  factsConfiguration?: { schemaFacts?: { fact: SchemaFact }[] };
}

/** Runs a step. If it fails, the error names the part of the schema. */
function evaluatePart<T>(part: string, work: () => T): T {
  try {
    return work();
  } catch (cause) {
    const message = `utils.createSchemaFacts() - Error: failed to evaluate schemaFact ${part} expression`;
    throw new Error(`${message}. Error message: ${(cause as Error).message}`);
  }
}

function createFact({ type, source, cols }: SchemaFact, model: StoryModel): FactTable {
  const columns = cols.map(({ expression }) => new Expression(expression));
  const sourceExpression = new Expression(source);
  const table = evaluatePart("source", () => sourceExpression.eval(model)) as TypedTable | false | 0 | "";
  const rows = (table ? table.getObjArray() : []).map((row) => {
    const option = new OptionModel(row, model);
    return evaluatePart("column", () => columns.map((column) => column.eval(option, model)));
  });
  return {
    type,
    cols: cols.map(({ name }) => name),
    rows,
    attributesTypes: cols.map((col) => col.type ?? null),
  };
}

/** Prepares facts for a host or tool, from a schema that names their sources and columns. */
export function createSchemaFacts({ factsConfiguration, ...options }: SchemaFactOptions) {
  const model = new StoryModel(null, options);
  const created = (factsConfiguration?.schemaFacts ?? []).map(({ fact }) => [
    fact.name,
    createFact(fact, model),
  ]);
  return { newFacts: Object.fromEntries(created) as Record<string, FactTable> };
}
