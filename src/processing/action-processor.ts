import type { PlainMap } from "#core";
import { quietly, type StoryScope } from "./contracts";
import { Expression } from "./expressions/expression";
import { anyToken, namedExpression } from "./expressions/text-template";

const isNumeric = (value: string) => !Number.isNaN(Number(value));

/** Works out what a tap of the customer does: the stored action, with every expression replaced by its value. */
export class ActionProcessor {
  /** Names are looked up in the context, such as the chosen option, then in the story. The action itself stays as it is. */
  processAction(action: object, context: unknown, story: Partial<StoryScope>): PlainMap {
    const entries = Object.entries(action).map(([key, value]) => [key, this.process(value, context, story)]);
    return Object.fromEntries(entries);
  }

  private process(value: unknown, context: unknown, story: Partial<StoryScope>): unknown {
    if (value === null) return {};
    if (Array.isArray(value)) return value.map((entry) => this.process(entry, context, story));
    if (typeof value === "object") return this.processAction(value, context, story);
    return typeof value === "string" && !isNumeric(value) ? this.processText(value, context, story) : value;
  }

  private processText(text: string, context: unknown, story: Partial<StoryScope>): unknown {
    const evaluate = (written: string) =>
      new Expression(namedExpression(written, story)).eval(context, story, quietly);
    if (anyToken.test(text)) return evaluate(text.replace("{{", "").replace("}}", ""));
    const [entity = ""] = text.split(".");
    if (story.knows?.(entity)) return evaluate(text);
    if (!text.startsWith("'") && !text.endsWith("'")) return text;
    try {
      return evaluate(text);
    } catch {
      // No quoted text, only one that begins or ends with an apostrophe.
      return text;
    }
  }
}
