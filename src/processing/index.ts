/** The public face of story processing: a story's definition, texts and facts become layout data. */
export * from "./actions";
export * from "./blocks/chart-layouts";
export * from "./blocks/layouts";
export * from "./contracts";
export { logFailure, offsetDate, PExp, PTextTemplate } from "./expressions";
export { PModel, POptionModel } from "./model";
export * from "./public-names";
export { createSchemaFacts } from "./schema-facts";
export * from "./story-processor";
export { Future, PTable, writeCell } from "./tables";
export * from "./transactions";
