/** The public face of story processing: a story's definition, texts and facts become layout data. */
export * from "./actions";
export * from "./blocks/chart-layouts";
export * from "./blocks/layouts";
export * from "./contracts";
export * from "./expressions";
export * from "./model";
export * from "./public-names";
export * from "./schema-facts";
export * from "./story-processor";
export * from "./tables";
export * from "./transactions";
