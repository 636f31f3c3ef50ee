import { hasOwn, isPlainMap, type PlainMap } from "#core";
import { isDataSource, type LookupOptions } from "../contracts";

type Operations = ReadonlyMap<string, unknown>;

const operations = (prototype: object, names: string): Operations =>
  new Map(names.split(" ").map((name) => [name, Reflect.get(prototype, name)]));

// Story texts come from outside, so these lists are all that they reach of the platform: operations that take no
// function and change nothing. A constructor would be a way to run any code.
const ofTexts = operations(
  String.prototype,
  "at charAt charCodeAt codePointAt concat endsWith includes indexOf lastIndexOf localeCompare match normalize " +
    "padEnd padStart repeat replace replaceAll search slice split startsWith substr substring toLocaleLowerCase " +
    "toLocaleUpperCase toLowerCase toString toUpperCase trim trimEnd trimStart valueOf",
);
const ofNumbers = operations(
  Number.prototype,
  "toExponential toFixed toLocaleString toPrecision toString valueOf",
);
const ofLists = operations(
  Array.prototype,
  "at concat flat includes indexOf join lastIndexOf slice toLocaleString toString",
);
const ofDates = operations(
  Date.prototype,
  "getDate getDay getFullYear getHours getMilliseconds getMinutes getMonth getSeconds getTime getTimezoneOffset " +
    "getUTCDate getUTCDay getUTCFullYear getUTCHours getUTCMilliseconds getUTCMinutes getUTCMonth getUTCSeconds " +
    "toDateString toISOString toJSON toLocaleDateString toLocaleString toLocaleTimeString toString toTimeString " +
    "toUTCString valueOf",
);

function operationsOf(value: unknown) {
  if (typeof value === "string") return ofTexts;
  if (typeof value === "number") return ofNumbers;
  if (Array.isArray(value)) return ofLists;
  if (value instanceof Date) return ofDates;
  return undefined;
}

const isData = (value: unknown) => typeof value === "string" || Array.isArray(value) || isPlainMap(value);

/** What an expression reads as `object.key`. A member of nothing, 0 or an empty text is that value itself. */
export function getChild(object: unknown, key: string, options?: LookupOptions): unknown {
  if (!object) return object;
  if (isDataSource(object)) return object.get(key, options) ?? object.member?.(key);
  if (isData(object) && hasOwn(object, key)) return (object as PlainMap)[key];
  return operationsOf(object)?.get(key);
}
