import { hasOwn, isPlainMap, storySettings } from "#core";
import { isDataSource, type Table } from "../contracts";
import { checkLength } from "./lengths";
import { toNumber } from "./numbers";

/** An operator of the expression language. It takes values of any type and converts them like JavaScript. */
type Operator = (left: unknown, right: unknown) => unknown;

/** "7" equals 7, null equals only undefined, lists and maps equal only themselves. */
// biome-ignore lint/suspicious/noDoubleEquals: this is the language's own loose comparison
export const looselyEqual = (left: unknown, right: unknown) => left == right;

/** 0.1 + 0.2 gives 0.30000000000000004: the last digits are a rounding error. */
export const withoutRoundingError = (value: unknown) =>
  typeof value === "number" && !Number.isInteger(value) ? Number(value.toPrecision(15)) : value;

/** Reads a text that may be given in several languages: the one in the story's language, else the first. */
export function readText(value: unknown) {
  if (!isPlainMap(value)) return value;
  const { lang } = storySettings.configMap;
  return hasOwn(value, lang) ? value[lang] : Object.values(value)[0];
}

/** A value as the customer reads it. Missing values, NaN, Infinity and whole tables are empty texts. */
export function toText(value: unknown) {
  const text = readText(value);
  if (text == null || isDataSource(text) || (typeof text === "number" && !Number.isFinite(text))) return "";
  return String(text);
}

/**
 * Do the data lack this value? The first value of a table without rows is the table itself, and its first row is a map
 * without entries.
 */
export function isAbsent(value: unknown) {
  if (isDataSource(value)) return (value as Partial<Table>).size?.() === 0;
  return isPlainMap(value) ? Object.keys(value).length === 0 : toText(value) === "";
}

const isTextOrTable = (value: unknown) => typeof value === "string" || isDataSource(value);

function add(left: unknown, right: unknown) {
  if (!isTextOrTable(left) && !isTextOrTable(right)) return (left as number) + (right as number);
  const text = toText(withoutRoundingError(left)) + toText(withoutRoundingError(right));
  checkLength(text.length, "'+'");
  return text;
}

/**
 * A text is compared with a number as a number: "1,234.50" is more than 1000. Two texts are compared letter by letter.
 */
function comparing(compare: (left: number, right: number) => boolean): Operator {
  const read = (value: unknown, other: unknown) =>
    (typeof value === "string" && typeof other === "number" ? toNumber(value) : value) as number;
  return (left, right) => compare(read(left, right), read(right, left));
}

/** The equality of the language: "1,234.50" equals 1234.5 as well. */
export const isEqual = comparing(looselyEqual) as (left: unknown, right: unknown) => boolean;

export const binops: ReadonlyMap<string, Operator> = new Map<string, Operator>([
  ["+", add],
  ["-", (left, right) => toNumber(left) - toNumber(right)],
  ["*", (left, right) => toNumber(left) * toNumber(right)],
  ["/", (left, right) => (looselyEqual(right, 0) ? 0 : toNumber(left) / toNumber(right))],
  ["%", (left, right) => toNumber(left) % toNumber(right)],
  ["==", isEqual],
  ["!=", (left, right) => !isEqual(left, right)],
  ["<", comparing((left, right) => left < right)],
  ["<=", comparing((left, right) => left <= right)],
  [">", comparing((left, right) => left > right)],
  [">=", comparing((left, right) => left >= right)],
]);

/** Both sides are always evaluated; the result is one of them, not a boolean. */
export const logicOps: ReadonlyMap<string, Operator> = new Map<string, Operator>([
  ["||", (left, right) => left || right],
  ["&&", (left, right) => left && right],
]);

export const unops: ReadonlyMap<string, (value: unknown) => unknown> = new Map([
  ["-", (value: unknown) => -toNumber(value)],
  ["+", (value: unknown) => value],
]);
