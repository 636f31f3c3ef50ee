import { isDataSource } from "../contracts";

/**
 * The operators of the expression language. Values are of any type and convert as those of the platform do, which
 * is why they are used on `unknown` here.
 */
type Operator = (left: unknown, right: unknown) => unknown;

/** "7" equals 7, null equals only an absent value, lists and maps equal only themselves. */
// biome-ignore lint/suspicious/noDoubleEquals: this is the language's own loose comparison
export const looselyEqual = (left: unknown, right: unknown) => left == right;

/** 0.1 + 0.2 gives 0.30000000000000004: the last digits are no part of the amount. */
export const withoutNoise = (value: unknown) =>
  typeof value === "number" && !Number.isInteger(value) ? Number(value.toPrecision(15)) : value;

/** A value as customers read it: what is missing or no number, and a whole table, is an empty text. */
export const writeValue = (value: unknown) =>
  value == null || Number.isNaN(value) || isDataSource(value) ? "" : String(value);

function add(left: unknown, right: unknown) {
  const isText = typeof left === "string" || typeof right === "string";
  return isText ? `${withoutNoise(left)}${withoutNoise(right)}` : (left as number) + (right as number);
}

export const binops: ReadonlyMap<string, Operator> = new Map<string, Operator>([
  ["+", add],
  ["-", (left, right) => (left as number) - (right as number)],
  ["*", (left, right) => (left as number) * (right as number)],
  ["/", (left, right) => (looselyEqual(right, 0) ? 0 : (left as number) / (right as number))],
  ["%", (left, right) => (left as number) % (right as number)],
  ["==", looselyEqual],
  ["!=", (left, right) => !looselyEqual(left, right)],
  ["<", (left, right) => (left as number) < (right as number)],
  ["<=", (left, right) => (left as number) <= (right as number)],
  [">", (left, right) => (left as number) > (right as number)],
  [">=", (left, right) => (left as number) >= (right as number)],
]);

/** Both sides are always evaluated; the result is one of them, not a boolean. */
export const logicOps: ReadonlyMap<string, Operator> = new Map<string, Operator>([
  ["||", (left, right) => left || right],
  ["&&", (left, right) => left && right],
]);

export const unops: ReadonlyMap<string, (value: unknown) => unknown> = new Map([
  ["-", (value: unknown) => -(value as number)],
  ["+", (value: unknown) => value],
]);
