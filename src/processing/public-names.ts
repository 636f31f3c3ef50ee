import { PAction } from "./actions";
import { PBoundFunction } from "./expressions/compiler";
import { PExp } from "./expressions/expression";
import { getUtilsInstance } from "./expressions/function-library";
import { PTextTemplate } from "./expressions/text-template";
import { createSchemaFacts } from "./schema-facts";

/** The names under which hosts and older scripts find story processing on the page global `Quorvane`. */
export const processingPublicNames = {
  processor: {
    PExp,
    PBoundFunction,
    PTextTemplate,
    PAction,
    PUtils: { getUtilsInstance, createSchemaFacts },
  },
};
