import { hasOwn, logger, type PlainMap, readOwn } from "#core";
import { type StoryScope, withoutLog } from "../contracts";
import { anyToken, Expression } from "../expressions";
import { checkLength, countLetters } from "../expressions/lengths";

const everyToken = new RegExp(anyToken, "g");
/**
 * "Amount total" and "Date due" format a value. In code these words come before a bracket or a dot, not before a space.
 */
const directive = /(Amount|Date)\s/;
/** A quoted text. An apostrophe within a word is no quote. */
const quoted = /(^|[^\p{L}\p{N}])'([^'\n\t\v{}]*)'(?![\p{L}\p{N}])/u;

/** The value for a row of one token, or of a comment without tokens; `undefined` if the row has none. */
function readToken(token: string, row: PlainMap, story: Partial<StoryScope>) {
  const isDirective = directive.test(token);
  const name = isDirective ? token : token.replace(quoted, "$1$2");
  const expression = readOwn(story.expressions, name) || (isDirective && name);
  if (expression) return new Expression(String(expression)).eval(row, story, withoutLog);
  return hasOwn(row, name) ? row[name] : name || undefined;
}

/**
 * The comment on a transaction: a text of the story with the values of this row. It is empty if one of them is missing.
 * A text that only looks like a macro, such as "Due Date tomorrow", is shown unchanged.
 */
export function fillComment(text: string, row: PlainMap, story: Partial<StoryScope>) {
  const tokens = text.match(everyToken);
  try {
    if (!tokens) return String(readToken(text, row, story) ?? "");
    const values = new Map(tokens.map((token) => [token, readToken(token.slice(2, -2), row, story)]));
    const isComplete = [...values.values()].every((value) => value != null);
    if (!isComplete) return "";
    checkLength(countLetters(tokens.map((token) => values.get(token))), "its tokens are filled in");
    return text.replace(everyToken, (token) => String(values.get(token)));
  } catch (failure) {
    logger.debug(`The comment '${text}' can't be evaluated: ${failure}`);
    return tokens ? "" : text;
  }
}
