import { hasOwn, logger } from "#core";
import type { StoryScope } from "../contracts";
import { PExp } from "./expression";

interface Token {
  /** The text of the expression that the token stands for. */
  str: string;
  exp: PExp;
}

const anyToken = /(\{\{[^\n\t\v{}]*\}\})/;

/** The text of the story's expression of this name; any other text stands for itself. */
export const namedExpression = (text: string, { expressions }: Partial<StoryScope>) =>
  (hasOwn(expressions, text) && expressions?.[text]) || text;

/** A text of a story with tokens such as "{{Amount total}}": each an expression, or the name of one of the story's. */
export class PTextTemplate {
  readonly tokens: Record<string, Token> = {};
  /** The text, cut before and after each token. */
  private readonly pieces: string[];

  constructor(
    readonly textTemplate: string | null | undefined,
    readonly globalContext: Partial<StoryScope>,
  ) {
    this.pieces = (textTemplate ?? "").split(anyToken);
    for (let i = 1; i < this.pieces.length; i += 2) {
      const token = this.pieces[i] ?? "";
      const str = namedExpression(token.slice(2, -2), globalContext);
      this.tokens[token] ??= { str, exp: new PExp(str) };
    }
  }

  getTextTemplate() {
    return this.textTemplate;
  }

  /** The text with the value of every token; a token that fails is logged and stays visible. */
  process(context?: unknown, parentContext?: unknown) {
    const values = new Map<string, string>();
    for (const [token, { str, exp }] of Object.entries(this.tokens)) {
      values.set(token, this.evaluate(str, exp, context || this.globalContext, parentContext));
    }
    return this.pieces.map((piece) => values.get(piece) ?? piece).join("");
  }

  private evaluate(str: string, exp: PExp, context: unknown, parentContext: unknown) {
    try {
      return String(exp.eval(context, parentContext));
    } catch (cause) {
      const { message, stack = null } = cause as Error;
      logger.error(
        `PTextTemplate.process('${this.textTemplate}') - Error: Failed to evaluate token '${str}. Error message: ${message}${stack}`,
      );
      return `{{${str}}}`;
    }
  }
}
