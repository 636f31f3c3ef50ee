import type jsep from "jsep";
import { logger } from "#core";
import { type LookupOptions, withoutLog } from "../contracts";
import { getUtilsInstance, isFunctionFamily } from "./function-library";
import { checkLength, countLetters } from "./lengths";
import { getChild, knows } from "./members";
import { binops, logicOps, unops } from "./operators";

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

function binary({ operator, left, right }: jsep.BinaryExpression): Evaluate {
  const apply = binops.get(operator) ?? logicOps.get(operator);
  if (!apply) return fail(`Unknown operator '${operator}'`);
  const first = compileNode(left);
  const second = compileNode(right);
  return (context, parentContext, options) =>
    apply(first(context, parentContext, options), second(context, parentContext, options));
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

/** The names without which an argument has no value. Beside "||" and in comparisons a name may be missing. */
function neededNames(node: jsep.Expression): string[] {
  if (node.type === "Identifier") return [String(node.name)];
  const isNeeded = node.type === "MemberExpression" || "+-*/%".includes(String(node.operator));
  const parts = [node.object, node.argument, node.left, node.right] as (jsep.Expression | undefined)[];
  return isNeeded ? parts.flatMap((part) => (part ? neededNames(part) : [])) : [];
}

/** Logs, for authors of stories, misspelt names: with them, the result of a function may just be empty. */
function logUnknownNames({ callee, arguments: args }: jsep.CallExpression, scopes: unknown[]) {
  const isKnown = (name: string) =>
    isFunctionFamily(name) ||
    scopes.some((scope) => knows(scope, name) || getChild(scope, name, withoutLog) != null);
  const operation = nameOf((callee as jsep.MemberExpression).property) ?? nameOf(callee);
  for (const name of args.flatMap(neededNames).filter((each) => !isKnown(each))) {
    logger.debug(`The function '${operation}' gets '${name}', but nothing in the story has this name`);
  }
}

function call(node: jsep.CallExpression): Evaluate {
  const { callee, arguments: args } = node;
  const operation = compileNode(callee);
  const values = args.map(compileNode);
  const { object, property } = callee as jsep.MemberExpression;
  const unknownFunction = `TypeError: Cannot find function '${nameOf(property) ?? nameOf(callee)}' of '${nameOf(object)}'`;
  return (context, parentContext, options) => {
    const bound = operation(context, parentContext, options);
    const given = values.map((value) => value(context, parentContext, options));
    if (!(bound instanceof BoundFunction)) throw new Error(unknownFunction);
    if (logger.prints("DEBUG")) logUnknownNames(node, [context, parentContext]);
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
