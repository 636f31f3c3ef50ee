/**
 * Story processing makes layout data from a story's definition, texts and facts. These are the parts that other folders
 * use.
 */
export * from "./action-processor";
export * from "./blocks/block-processor";
export * from "./blocks/calendar-days";
export * from "./blocks/chart-processor";
export * from "./blocks/options";
export * from "./contracts";
export * from "./expressions";
export { BoundFunction } from "./expressions/compiler";
export { getUtilsInstance } from "./expressions/function-library";
export { OptionModel, Query, StoryModel } from "./model";
export { createSchemaFacts } from "./schema-facts";
export * from "./story-definition";
export * from "./story-processor";
export * from "./tables";
export * from "./transactions";
export * from "./unset-variables";
