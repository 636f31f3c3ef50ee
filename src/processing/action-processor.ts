import type { PlainMap } from "#core";
import { isDataSource, type StoryActionDefinition, type StoryScope, withoutLog } from "./contracts";
import { Expression, logFailure, withoutMarkup } from "./expressions";
import { anyToken, isMissingValue, namedExpression, type ReportFailure } from "./expressions/text-template";

const isNumeric = (value: string) => !Number.isNaN(Number(value));

/** Prepares an action of the story for the host: every expression in it is replaced by its value. */
export class ActionProcessor {
  /**
   * Names are looked up in the context, such as the chosen option, then in the story. The action itself stays as it is.
   * A value that can't be computed is reported and left out, and the customer gets the rest of the action.
   */
  processAction(
    { actionId, actionType, ...values }: Partial<StoryActionDefinition>,
    context: unknown,
    story: Partial<StoryScope>,
    report: ReportFailure = logFailure,
  ): PlainMap {
    const processMap = (map: object) => {
      const entries = Object.entries(map).flatMap(([key, value]) => {
        try {
          return [[key, process(value)]];
        } catch (failure) {
          report(`The action is sent without '${key}': `, failure);
          return [];
        }
      });
      return Object.fromEntries(entries);
    };
    const process = (value: unknown): unknown => {
      if (value === null) return {};
      if (Array.isArray(value)) return Object.values(processMap(value));
      if (typeof value === "object") return processMap(value);
      const isText = typeof value === "string" && !isNumeric(value);
      return isText ? processText(value, context, story) : value;
    };
    // Hosts get amounts as text, not as markup. "openStory" is no variable, even if the story has one of that name.
    return { actionId, actionType, ...withoutMarkup(() => processMap(values)) };
  }
}

function processText(text: string, context: unknown, story: Partial<StoryScope>): unknown {
  if (anyToken.test(text)) return evaluate(text.replace("{{", "").replace("}}", ""), context, story);
  const [entity = ""] = text.split(".");
  if (story.knows?.(entity)) {
    const value = evaluate(text, context, story);
    // A page of the app may be called like a table of the story.
    return isDataSource(value) ? text : value;
  }
  if (!text.startsWith("'") && !text.endsWith("'")) return text;
  try {
    return evaluate(text, context, story);
  } catch {
    // The text is not quoted, but begins or ends with an apostrophe.
    return text;
  }
}

/** The value of an expression; null if the story knows the name but has no value for it. */
function evaluate(written: string, context: unknown, story: Partial<StoryScope>) {
  try {
    return new Expression(namedExpression(written, story)).eval(context, story, withoutLog);
  } catch (failure) {
    if (isMissingValue(failure, written, [context, story])) return null;
    throw failure;
  }
}
