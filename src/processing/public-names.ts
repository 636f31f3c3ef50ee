/*
 * Maps public names to the classes, functions and tables of story processing, in two plain objects
 * that are built once when the module loads. Their keys are a contract with outside scripts, so
 * the code behind a key can be renamed but the key can't. The processor classes are spread in
 * last, so one with the same key as an earlier entry would replace it.
 */
import { ActionProcessor } from "./action-processor";
import { processorClasses } from "./blocks/processors";
import { BoundFunction } from "./expressions/compiler";
import { Expression } from "./expressions/expression";
import { getUtilsInstance } from "./expressions/function-library";
import { TextTemplate } from "./expressions/text-template";
import { OptionModel, Query, StoryModel } from "./model";
import { createSchemaFacts } from "./schema-facts";
import { StoryProcessor } from "./story-processor";
import * as tables from "./tables";
import { convertTableToObject, type TransactionTable } from "./transactions";

/** The names under which hosts and older scripts find story processing on the page global `Quorvane`. */
export const processingPublicNames = {
  utils: {
    TransactionHelper: () => ({
      // The model is looked up at each call, not when the helper is made, so a helper kept from an
      // earlier story converts with the model of the latest one.
      convertTableToObject: (table: TransactionTable) =>
        convertTableToObject(table, StoryProcessor.getInstance().model),
    }),
  },
  processor: {
    PExp: Expression,
    PBoundFunction: BoundFunction,
    PTextTemplate: TextTemplate,
    PAction: ActionProcessor,
    PUtils: { getUtilsInstance, createSchemaFacts },
    PModel: StoryModel,
    POptionModel: OptionModel,
    PQuery: Query,
    PDataSource: tables.NamedData,
    PFuture: tables.LateData,
    Future: tables.lateData,
    PTable: tables.TypedTable,
    PFact: tables.Fact,
    PTableTypes: tables.columnTypes,
    PrimitiveFactTypes: tables.singleValueTypes,
    PTableMappingMethods: tables.aggregators,
    PStoryCache: tables.storyCache,
    ...processorClasses,
  },
};

/** What stands on the page itself, not under `Quorvane`. */
export const processingGlobals = { PBlockProcessorManager: StoryProcessor };
