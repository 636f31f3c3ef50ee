import { logger, published, readOwn } from "#core";
import { type StoryScope, withoutLog } from "../contracts";
import { Expression } from "./expression";
import { ExpressionError } from "./expression-error";
import { checkLength, countLetters } from "./lengths";
import { knows } from "./members";
import { toText } from "./operators";

interface Token {
  /** The text of the token's expression. */
  str: string;
  exp?: Expression;
}

/** A token of a text. The group keeps the tokens when a text is split. */
export const anyToken = /(\{\{[^\n\t\v{}]*\}\})/;

/** The story's expression with this name; any other text is returned unchanged. */
export const namedExpression = (text: string, { expressions }: Partial<StoryScope>) =>
  String(readOwn(expressions, text) || text);

/** Called with an expression that has no value. The caller knows where it is in the story. */
export type ReportFailure = (message: string, failure: unknown) => void;

export const logFailure: ReportFailure = (message, failure) => {
  const { message: reason, stack = null } = failure as Error;
  logger.error(`${message}${reason}${stack}`);
};

/** Did an expression fail only because the data have no value for it? They must know one of its names. */
export function isMissingValue(failure: unknown, text: string, scopes: readonly unknown[]) {
  if (!(failure instanceof ExpressionError && failure.isWithoutValue)) return false;
  const names = text.match(/[\p{L}_$][\p{L}\d_$]*/gu) ?? [];
  return names.some((name) => scopes.some((scope) => knows(scope, name)));
}

/**
 * A text of a story with tokens such as "{{Amount total}}". Each is an expression, or the name of an expression of the
 * story.
 */
export class TextTemplate {
  readonly tokens: Record<string, Token> = {};
  /** The text, cut before and after each token. */
  private readonly pieces: string[];

  /** Throws for an invalid expression. With `report` only its token fails. */
  constructor(
    readonly textTemplate: string | null | undefined,
    readonly globalContext: Partial<StoryScope>,
    private readonly report?: ReportFailure,
  ) {
    this.pieces = (textTemplate ?? "").split(anyToken);
    for (let i = 1; i < this.pieces.length; i += 2) {
      const token = this.pieces[i] ?? "";
      const str = namedExpression(token.slice(2, -2), globalContext);
      this.tokens[token] ??= { str, exp: report ? undefined : new Expression(str) };
    }
  }

  /** The text with the value of every token, if it has one; a token that fails is reported and stays visible. */
  process(context?: unknown, parentContext?: unknown) {
    const { report = logFailure } = this;
    const scopes = [context || this.globalContext, parentContext];
    const values = new Map<string, string>();
    for (const [token, { str, exp }] of Object.entries(this.tokens)) {
      try {
        const expression = exp ?? new Expression(str);
        const value = expression.eval(scopes[0], parentContext, withoutLog);
        values.set(token, this.formatValue(value));
      } catch (failure) {
        if (isMissingValue(failure, str, scopes)) {
          values.set(token, "");
          continue;
        }
        const call = `TextTemplate.process('${this.textTemplate}') - Error: Failed to evaluate`;
        report(`${call} token '${str}. Error message: `, failure);
        values.set(token, `{{${str}}}`);
      }
    }
    const pieces = this.pieces.map((piece) => values.get(piece) ?? piece);
    checkLength(countLetters(pieces), "its tokens are filled in");
    return pieces.join("");
  }

  protected formatValue(value: unknown) {
    return toText(value);
  }

  // For hosts

  getTextTemplate() {
    return this.textTemplate;
  }
}

/** The class for texts. Hosts replace it on the page. */
export const textClass = () => (published.processor.PTextTemplate as typeof TextTemplate) ?? TextTemplate;

/**
 * A text that is an expression after its tokens are filled in. An apostrophe in a value must not end a quoted text in
 * it.
 */
export class ExpressionTemplate extends TextTemplate {
  protected override formatValue(value: unknown) {
    return super.formatValue(value).replace(/['"\\]/g, "\\$&");
  }
}
