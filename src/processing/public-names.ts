import { PAction } from "./actions";
import { processorClasses } from "./blocks/processors";
import { PBoundFunction } from "./expressions/compiler";
import { PExp } from "./expressions/expression";
import { getUtilsInstance } from "./expressions/function-library";
import { PTextTemplate } from "./expressions/text-template";
import { PModel, POptionModel, PQuery } from "./model";
import { createSchemaFacts } from "./schema-facts";
import { StoryProcessor } from "./story-processor";
import * as tables from "./tables";
import { convertTableToObject, type TransactionTable } from "./transactions";

/** The names under which hosts and older scripts find story processing on the page global `Quorvane`. */
export const processingPublicNames = {
  utils: {
    TransactionHelper: () => ({
      convertTableToObject: (table: TransactionTable) =>
        convertTableToObject(table, StoryProcessor.getInstance().model),
    }),
  },
  processor: {
    PExp,
    PBoundFunction,
    PTextTemplate,
    PAction,
    PUtils: { getUtilsInstance, createSchemaFacts },
    PModel,
    POptionModel,
    PQuery,
    PDataSource: tables.PDataSource,
    PFuture: tables.PFuture,
    Future: tables.Future,
    PTable: tables.PTable,
    PFact: tables.PFact,
    PTableTypes: tables.PTableTypes,
    PrimitiveFactTypes: tables.PrimitiveFactTypes,
    PTableMappingMethods: tables.PTableMappingMethods,
    PStoryCache: tables.PStoryCache,
    ...processorClasses,
  },
};

/** What stands on the page itself, not under `Quorvane`. */
export const processingGlobals = { PBlockProcessorManager: StoryProcessor };
