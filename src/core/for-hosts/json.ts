import { deepMerge } from "../tools/merge";
import { isPlainMap, type PlainMap } from "../tools/own-entries";

export const getJsonStringifyMethod = () => JSON.stringify;

/** JSON text. Some old page libraries add `toJSON` to all lists, which would turn each list into a text. */
export function toJSON(value: unknown) {
  const lists = Array.prototype as { toJSON?: unknown };
  const hook = lists.toJSON;
  delete lists.toJSON;
  try {
    return JSON.stringify(value);
  } finally {
    if (hook) lists.toJSON = hook;
  }
}

export const mergeObject = (first: PlainMap, second: PlainMap) => ({ ...first, ...second });

/** Merges maps key by key, and lists index by index. */
export function mergeDeepObject(first: PlainMap, second: PlainMap) {
  const merged = deepMerge<PlainMap>({}, first, second);
  for (const [key, value] of Object.entries(second)) {
    const present = first[key];
    if (isPlainMap(present) && isPlainMap(value)) merged[key] = mergeDeepObject(present, value);
    else if (Array.isArray(present) && Array.isArray(value)) {
      merged[key] = Object.values(mergeDeepObject({ ...present }, { ...value }));
    }
  }
  return merged;
}

export const mergeString = (first: string, second: string) =>
  toJSON(mergeObject(JSON.parse(first), JSON.parse(second)));

/** One line of indented JSON as markup, with spans for its key and its value. */
export function replacer(_line: string, indent: string, key?: string, value?: string, end?: string) {
  const name = key ? `<span class=json-key>${key.replace(/[": ]/g, "")}</span>: ` : "";
  const kind = value?.startsWith('"') ? "string" : "value";
  return `${indent}${name}${value ? `<span class=json-${kind}>${value}</span>` : ""}${end ?? ""}`;
}

/** Indented JSON as markup, for developers to look at. */
export const prettyPrint = (value: unknown) =>
  JSON.stringify(value, null, 3)
    .replace(/&/g, "&amp;")
    .replace(/\\"/g, "&quot;")
    .replace(/</g, "&lt;")
    .replace(/>/g, "&gt;")
    .replace(/^( *)("[\w.+-]+": )?("[^"]*"|[\w.+-]+)?([,[{])?$/gm, replacer);
