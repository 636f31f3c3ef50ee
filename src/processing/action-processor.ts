import type { PlainMap } from "#core";
import { isDataSource, type StoryActionDefinition, type StoryScope, withoutLog } from "./contracts";
import { Expression, logFailure, withoutMarkup } from "./expressions";
import { anyToken, isMissingValue, namedExpression, type ReportFailure } from "./expressions/text-template";

const isNumeric = (value: string) => !Number.isNaN(Number(value));

/** Works out what a tap of the customer does: the stored action, with every expression replaced by its value. */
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
          report(`The action goes out without '${key}': `, failure);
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
    // No quoted text, only one that begins or ends with an apostrophe.
    return text;
  }
}

/** The value of an expression; null where the story knows the name and has no value for it. */
function evaluate(written: string, context: unknown, story: Partial<StoryScope>) {
  try {
    return new Expression(namedExpression(written, story)).eval(context, story, withoutLog);
  } catch (failure) {
    if (isMissingValue(failure, written, [context, story])) return null;
    throw failure;
  }
}
