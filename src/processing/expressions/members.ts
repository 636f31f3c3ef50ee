import { hasOwn, isPlainMap, type PlainMap } from "#core";
import { isDataSource, type LookupOptions } from "../contracts";
import { guardLength } from "./lengths";
import { guardPattern } from "./patterns";

const names = (list: string): ReadonlySet<string> => new Set(list.split(" "));

// Story texts come from outside, so these lists are all that they reach of the platform: operations that take no
// function and change nothing. A constructor would be a way to run any code.
const ofTexts = names(
  "at charAt charCodeAt codePointAt concat endsWith includes indexOf lastIndexOf localeCompare match normalize " +
    "padEnd padStart repeat replace replaceAll search slice split startsWith substr substring toLocaleLowerCase " +
    "toLocaleUpperCase toLowerCase toString toUpperCase trim trimEnd trimStart valueOf",
);
const withPattern = names("match search");
const ofNumbers = names("toExponential toFixed toLocaleString toPrecision toString valueOf");
const ofLists = names("at concat flat includes indexOf join lastIndexOf slice toLocaleString toString");
const ofDates = names(
  "getDate getDay getFullYear getHours getMilliseconds getMinutes getMonth getSeconds getTime getTimezoneOffset " +
    "getUTCDate getUTCDay getUTCFullYear getUTCHours getUTCMilliseconds getUTCMinutes getUTCMonth getUTCSeconds " +
    "toDateString toISOString toJSON toLocaleDateString toLocaleString toLocaleTimeString toString toTimeString " +
    "toUTCString valueOf",
);

function operationsOf(value: unknown) {
  if (typeof value === "string") return ofTexts;
  if (typeof value === "number" && !Number.isNaN(value)) return ofNumbers;
  if (Array.isArray(value)) return ofLists;
  if (value instanceof Date) return ofDates;
  return undefined;
}

const isData = (value: unknown) => typeof value === "string" || Array.isArray(value) || isPlainMap(value);

/** What an expression reads as `object.key`. A field of nothing, 0 or an empty text is that value itself. */
export function getChild(object: unknown, key: string, options?: LookupOptions): unknown {
  if (isDataSource(object)) return object.get(key, options) ?? object.member?.(key);
  if (object && isData(object) && hasOwn(object, key)) return (object as PlainMap)[key];
  if (!operationsOf(object)?.has(key)) return object ? undefined : object;
  const operation = Object(object)[key];
  return withPattern.has(key) ? guardPattern(operation) : guardLength(key, operation);
}
