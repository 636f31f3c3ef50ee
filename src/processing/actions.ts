import type { PlainMap } from "#core";
import type { StoryScope } from "./contracts";
import { PExp } from "./expressions/expression";
import { namedExpression } from "./expressions/text-template";

const anyToken = /\{\{([^\n\t\v{}]*)\}\}/;

const isNumeric = (value: unknown) => !Number.isNaN(Number(value));

/** The expression that a text of an action stands for; nothing for a fixed text. */
function expressionOf(text: string, story: Partial<StoryScope>): string | undefined {
  if (anyToken.test(text)) return text.replace("{{", "").replace("}}", "");
  const [entity = ""] = text.split(".");
  if (text.startsWith("'") || text.endsWith("'") || story.knows?.(entity)) return text;
  return undefined;
}

/** Works out what a tap of the customer does: the stored action, with all its expressions replaced by their values. */
export class PAction {
  /** Looks names up in the context, such as the chosen option, then in the story. The stored action stays as it is. */
  processAction(action: object, context: unknown, story: Partial<StoryScope>): PlainMap {
    return Object.fromEntries(
      Object.entries(action).map(([key, value]) => [key, this.processValue(value, context, story)]),
    );
  }

  private processValue(value: unknown, context: unknown, story: Partial<StoryScope>): unknown {
    if (value === null) return {};
    if (Array.isArray(value)) return value.map((entry) => this.processValue(entry, context, story));
    if (typeof value === "object") return this.processAction(value, context, story);
    if (typeof value !== "string" || isNumeric(value)) return value;
    const expression = expressionOf(value, story);
    if (expression === undefined) return value;
    return new PExp(namedExpression(expression, story)).eval(context, story);
  }
}
