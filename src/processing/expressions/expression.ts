import jsep from "jsep";
import { logger } from "#core";
import type { LookupOptions } from "../contracts";
import { compileNode, type Evaluate } from "./compiler";
import { ExpressionError } from "./expression-error";
import { rewriteMacros } from "./macros";
import { withoutNoise } from "./operators";

interface Compiled {
  str: string;
  exp: jsep.Expression;
  evaluate: Evaluate;
}

/** Stories repeat their texts for every row and block: each is compiled once. The next story has texts of its own. */
export const compiledTexts = new Map<string, Compiled>();

function compile(text: string): Compiled {
  const known = compiledTexts.get(text);
  if (known) return known;
  const str = rewriteMacros(text);
  try {
    const exp = jsep(str);
    const compiled = { str, exp, evaluate: compileNode(exp) };
    compiledTexts.set(text, compiled);
    return compiled;
  } catch (cause) {
    throw new ExpressionError(`Expression('${str}') Error -Invalid expression: '${text}'`, cause);
  }
}

/** An expression of a story: made from its text, then evaluated over any data, any number of times. */
export class Expression {
  /** The text after its macros were written out. */
  readonly str: string;
  readonly exp: jsep.Expression;
  private readonly evaluate: Evaluate;

  constructor(text: string) {
    const { str, exp, evaluate } = compile(text);
    this.str = str;
    this.exp = exp;
    this.evaluate = evaluate;
  }

  /** The value over this context and, for names that it lacks, over the parent context. No value is a failure. */
  eval(context?: unknown, parentContext?: unknown, options?: LookupOptions): unknown {
    const isTimed = logger.prints("DEBUG");
    if (isTimed) logger.debug(`Expression: attempting to evaluate expression: '${this.str}'`);
    const start = isTimed ? Date.now() : 0;
    let value: unknown;
    try {
      value = this.evaluate(context, parentContext, options);
    } catch (cause) {
      throw new ExpressionError(
        `Expression.eval('${this.str}') Error - Could not evaluate expression`,
        cause,
      );
    }
    if (isTimed) logger.debug(`Exp in ms${Date.now() - start}`);
    if (value == null) {
      const message = `Expression.eval('${this.str}') Error - Invalid result after evaluating expression: '${value}'`;
      throw new ExpressionError(message, undefined, true);
    }
    return withoutNoise(value);
  }
}
