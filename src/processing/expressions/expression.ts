import jsep from "jsep";
import { logger } from "#core";
import type { LookupOptions } from "../contracts";
import { compileNode, type Evaluate } from "./compiler";
import { ExpressionError } from "./expression-error";
import { rewriteMacros } from "./macros";
import { withoutRoundingError } from "./operators";

interface Compiled {
  str: string;
  exp: jsep.Expression;
  evaluate: Evaluate;
}

/** Stories use the same texts for many rows and blocks, so each is compiled once. The next story clears them. */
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
    throw new ExpressionError(`PExp('${str}') Error -Invalid expression: '${text}'`, cause);
  }
}

/** An expression of a story. It is compiled once and can be evaluated many times, with any data. */
export class Expression {
  /** The text after its macros were replaced. */
  readonly str: string;
  readonly exp: jsep.Expression;
  private readonly evaluate: Evaluate;

  constructor(text: string) {
    const { str, exp, evaluate } = compile(text);
    this.str = str;
    this.exp = exp;
    this.evaluate = evaluate;
  }

  /** The value in this context or, for names that it lacks, in the parent context. Throws if there is no value. */
  eval(context?: unknown, parentContext?: unknown, options?: LookupOptions): unknown {
    const isTimed = logger.prints("DEBUG");
    if (isTimed) logger.debug(`PExp: attempting to evaluate expression: '${this.str}'`);
    const start = isTimed ? Date.now() : 0;
    let value: unknown;
    try {
      value = this.evaluate(context, parentContext, options);
    } catch (cause) {
      const message = `PExp.eval('${this.str}') Error - Could not evaluate expression`;
      throw new ExpressionError(message, cause, cause instanceof ExpressionError && cause.isWithoutValue);
    }
    if (isTimed) logger.debug(`Exp in ms${Date.now() - start}`);
    if (value == null) {
      const message = `PExp.eval('${this.str}') Error - Invalid result after evaluating expression: '${value}'`;
      throw new ExpressionError(message, undefined, true);
    }
    return withoutRoundingError(value);
  }
}
