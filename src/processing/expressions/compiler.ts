import type jsep from "jsep";
import { logger } from "#core";
import { type LookupOptions, withoutLog } from "../contracts";
import { ExpressionError } from "./expression-error";
import { getUtilsInstance, isFunctionFamily } from "./function-library";
import { checkLength, countLetters } from "./lengths";
import { getChild, knows } from "./members";
import { binops, isAbsent, logicOps, unops } from "./operators";

/** A compiled part of an expression. It can be evaluated with any data. */
export type Evaluate = (context: unknown, parentContext: unknown, options?: LookupOptions) => unknown;

/** A method with its object. */
export class BoundFunction {
  constructor(
    private readonly obj: unknown,
    private readonly func: (...args: unknown[]) => unknown,
  ) {}

  call(args: unknown[]) {
    return this.func.apply(this.obj, args);
  }
}

const isFunction = (value: unknown): value is (...args: unknown[]) => unknown => typeof value === "function";

const fail =
  (reason: string): Evaluate =>
  () => {
    throw new Error(reason);
  };

const nameOf = (node: jsep.Expression | undefined) => (node as jsep.Identifier | undefined)?.name;

/** The name without which a part has no value: the "goal" of "goal", "-goal" and "goal.amount". */
function neededName(node: jsep.Expression): string | undefined {
  const inner = (node.object ?? node.argument) as jsep.Expression | undefined;
  return inner ? neededName(inner) : nameOf(node);
}

/** Logs, for authors of stories, misspelt names: with them, the result of an operation may just be empty. */
function logUnknownNames(operation: string, parts: jsep.Expression[], ...scopes: unknown[]) {
  if (!logger.prints("DEBUG")) return;
  for (const name of parts.map(neededName)) {
    const isKnown = (scope: unknown) =>
      knows(scope, name as string) || getChild(scope, name as string, withoutLog) != null;
    if (name && !isFunctionFamily(name) && !scopes.some(isKnown))
      logger.debug(`'${operation}' gets '${name}', but nothing in the story has this name`);
  }
}

function binary({ operator, left, right }: jsep.BinaryExpression): Evaluate {
  const apply = binops.get(operator) ?? logicOps.get(operator);
  if (!apply) return fail(`Unknown operator '${operator}'`);
  const first = compileNode(left);
  const second = compileNode(right);
  // In comparisons and beside "||" a name may be missing.
  const needed = "+-*/%".includes(operator) ? [left, right] : [];
  return (context, parentContext, options) => {
    logUnknownNames(operator, needed, context, parentContext);
    return apply(first(context, parentContext, options), second(context, parentContext, options));
  };
}

function unary({ operator, argument }: jsep.UnaryExpression): Evaluate {
  const apply = unops.get(operator);
  if (!apply) return fail(`Unknown operator '${operator}'`);
  const value = compileNode(argument);
  return (context, parentContext, options) => apply(value(context, parentContext, options));
}

/** The value of a name. A method is no value: it can only be called. */
function readName(source: unknown, name: string, options?: LookupOptions) {
  const value = getChild(source, name, options);
  return isFunction(value) ? undefined : value;
}

/** The names of the function library come first: they hide facts and variables of the same name. */
function identifier({ name }: jsep.Identifier): Evaluate {
  // The library exists as long as the page, so it must not keep a reference to the story.
  if (isFunctionFamily(name)) return () => getUtilsInstance(name);
  return (context, parentContext, options) => {
    const value = readName(context, name, options);
    const hasParent = parentContext != null;
    return value ?? (hasParent ? readName(parentContext, name, options) : value);
  };
}

/**
 * `a.b` and `a[b]` both read the entry "b". Any other expression in brackets is evaluated with the object as its
 * context.
 */
function member({ object, property }: jsep.MemberExpression): Evaluate {
  const owner = compileNode(object);
  const name = nameOf(property);
  const key = compileNode(property);
  return (context, parentContext, options) => {
    const value = owner(context, parentContext, options);
    const child = getChild(value, name ?? String(key(value, parentContext, options)), options);
    return isFunction(child) ? new BoundFunction(value, child) : child;
  };
}

/**
 * Do the data lack the value on which a function is called, such as the note of a payment? Then its result is missing
 * too. A name that they don't know is misspelt.
 */
function lacksValue(node: jsep.Expression | undefined, context: unknown, parentContext: unknown) {
  const name = node && neededName(node);
  if (!node || (name && !knows(context, name) && !knows(parentContext, name))) return false;
  return isAbsent(compileNode(node)(context, parentContext, withoutLog));
}

function call({ callee, arguments: args }: jsep.CallExpression): Evaluate {
  const operation = compileNode(callee);
  const values = args.map(compileNode);
  const { object, property } = callee as Partial<jsep.MemberExpression>;
  const name = nameOf(property) ?? nameOf(callee) ?? "";
  const unknownFunction = `TypeError: Cannot find function '${name}' of '${nameOf(object)}'`;
  return (context, parentContext, options) => {
    const bound = operation(context, parentContext, options);
    const given = values.map((value) => value(context, parentContext, options));
    if (!(bound instanceof BoundFunction)) {
      throw new ExpressionError(unknownFunction, undefined, lacksValue(object, context, parentContext));
    }
    logUnknownNames(name, args, context, parentContext);
    return bound.call(given);
  };
}

function list({ elements }: jsep.ArrayExpression): Evaluate {
  const values = elements.map((element) => (element ? compileNode(element) : () => undefined));
  return (context, parentContext, options) => {
    const result = values.map((value) => value(context, parentContext, options));
    checkLength(countLetters(result), "[]");
    return result;
  };
}

/**
 * Turns a node of the syntax tree into a function. Nodes that the language does not have, have the value `undefined`.
 */
export function compileNode(expression: jsep.Expression): Evaluate {
  const node = expression as jsep.CoreExpression;
  switch (node.type) {
    case "BinaryExpression":
      return binary(node);
    case "UnaryExpression":
      return unary(node);
    case "Identifier":
      return identifier(node);
    case "Literal":
      return () => node.value;
    case "ArrayExpression":
      return list(node);
    case "MemberExpression":
      return member(node);
    case "CallExpression":
      return call(node);
    default:
      return () => undefined;
  }
}
