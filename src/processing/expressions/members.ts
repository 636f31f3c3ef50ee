import { hasOwn, isPlainMap, type PlainMap } from "#core";
import { isDataSource, type LookupOptions, type StoryScope } from "../contracts";
import { guardLength } from "./lengths";
import { guardPattern } from "./patterns";

const names = (list: string): ReadonlySet<string> => new Set(list.split(" "));

// Story texts come from the server, so expressions can only use these methods of JavaScript: they take no function and
// change nothing. Through a constructor a text could run any code.
const textOperations = names(
  "at charAt charCodeAt codePointAt concat endsWith includes indexOf lastIndexOf localeCompare match normalize " +
    "padEnd padStart repeat replace replaceAll search slice split startsWith substr substring toLocaleLowerCase " +
    "toLocaleUpperCase toLowerCase toString toUpperCase trim trimEnd trimStart valueOf",
);
const patternOperations = names("match search");
const numberOperations = names("toExponential toFixed toLocaleString toPrecision toString valueOf");
const listOperations = names(
  "at concat flat includes indexOf join lastIndexOf slice toLocaleString toString",
);
const dateOperations = names(
  "getDate getDay getFullYear getHours getMilliseconds getMinutes getMonth getSeconds getTime getTimezoneOffset " +
    "getUTCDate getUTCDay getUTCFullYear getUTCHours getUTCMilliseconds getUTCMinutes getUTCMonth getUTCSeconds " +
    "toDateString toISOString toJSON toLocaleDateString toLocaleString toLocaleTimeString toString toTimeString " +
    "toUTCString valueOf",
);

function operationsOf(value: unknown) {
  if (typeof value === "string") return textOperations;
  if (typeof value === "number" && !Number.isNaN(value)) return numberOperations;
  if (Array.isArray(value)) return listOperations;
  if (value instanceof Date) return dateOperations;
  return undefined;
}

const isData = (value: unknown) => typeof value === "string" || Array.isArray(value) || isPlainMap(value);

/**
 * The value of `object.key` in an expression. If the object is null, 0 or an empty text, the result is that value
 * itself.
 */
export function getChild(object: unknown, key: string, options?: LookupOptions): unknown {
  if (isDataSource(object)) return object.get(key, options) ?? object.member?.(key);
  if (object && isData(object) && hasOwn(object, key)) return (object as PlainMap)[key];
  if (!operationsOf(object)?.has(key)) return object ? undefined : object;
  const operation = Object(object)[key];
  return patternOperations.has(key) ? guardPattern(operation) : guardLength(key, operation);
}

/** Does an object have an entry of this name? It may be empty. */
export const knows = (scope: unknown, name: string) =>
  (scope as Partial<StoryScope> | undefined)?.knows?.(name) ?? hasOwn(scope, name);
