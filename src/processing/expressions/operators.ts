import { hasOwn, isPlainMap, storySettings } from "#core";
import { isDataSource } from "../contracts";
import { useLetters } from "./lengths";
import { toNumber } from "./numbers";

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

/** A text that may be given in each language; without one for the language in force, the first it has. */
export function readText(value: unknown) {
  if (!isPlainMap(value)) return value;
  const { lang } = storySettings.configMap;
  return hasOwn(value, lang) ? value[lang] : Object.values(value)[0];
}

/** A value as customers read it: what is missing or no number, and a whole table, is an empty text. */
export function writeValue(value: unknown) {
  const text = readText(value);
  return text == null || Number.isNaN(text) || isDataSource(text) ? "" : String(text);
}

const isTextOrTable = (value: unknown) => typeof value === "string" || isDataSource(value);

function add(left: unknown, right: unknown) {
  if (!isTextOrTable(left) && !isTextOrTable(right)) return (left as number) + (right as number);
  const text = writeValue(withoutNoise(left)) + writeValue(withoutNoise(right));
  useLetters(text.length, "'+'");
  return text;
}

/** A text beside a number counts as one: "1,234.50" is more than 1000. Two texts are compared as they are written. */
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
