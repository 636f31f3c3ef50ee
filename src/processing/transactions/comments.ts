import { hasOwn, logger, type PlainMap, readOwn } from "#core";
import { type StoryScope, withoutLog } from "../contracts";
import { anyToken, Expression } from "../expressions";
import { countLetters, useLetters } from "../expressions/lengths";

const everyToken = new RegExp(anyToken, "g");
/** "Amount total" and "Date due" write a value. In code these words come before a bracket or a dot, not a blank. */
const directive = /(Amount|Date)\s/;
/** A quoted text. The apostrophe within a word is no quote. */
const quoted = /(^|[^\p{L}\p{N}])'([^'\n\t\v{}]*)'(?![\p{L}\p{N}])/u;

/** What one token, or a comment without any, says for a row. Nothing where the row has no value for it. */
function readToken(token: string, row: PlainMap, story: Partial<StoryScope>) {
  const isDirective = directive.test(token);
  const name = isDirective ? token : token.replace(quoted, "$1$2");
  const expression = readOwn(story.expressions, name) || (isDirective && name);
  if (expression) return new Expression(String(expression)).eval(row, story, withoutLog);
  return hasOwn(row, name) ? row[name] : name || undefined;
}

/**
 * The comment on a transaction: a text of the story with the values of this row. It is left out where one of them is
 * missing. What only looks like a directive, as "Due Date tomorrow" does, is shown as it is written.
 */
export function fillComment(text: string, row: PlainMap, story: Partial<StoryScope>) {
  const tokens = text.match(everyToken);
  try {
    if (!tokens) return String(readToken(text, row, story) ?? "");
    const values = new Map(tokens.map((token) => [token, readToken(token.slice(2, -2), row, story)]));
    const isComplete = [...values.values()].every((value) => value != null);
    if (!isComplete) return "";
    useLetters(countLetters(tokens.map((token) => values.get(token))), "its tokens are filled in");
    return text.replace(everyToken, (token) => String(values.get(token)));
  } catch (failure) {
    logger.debug(`The comment '${text}' can't be worked out: ${failure}`);
    return tokens ? "" : text;
  }
}
