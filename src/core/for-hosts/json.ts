import { deepMerge } from "../tools/merge";
import type { PlainMap } from "../tools/own-entries";

export const getJsonStringifyMethod = () => JSON.stringify;

/** JSON text, also beside old page libraries, whose hook on lists would turn each list into a text. */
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
export const mergeDeepObject = (first: PlainMap, second: PlainMap) => deepMerge({}, first, second);
export const mergeString = (first: string, second: string) =>
  toJSON(mergeObject(JSON.parse(first), JSON.parse(second)));

/** One line of indented JSON as markup, with its key and value marked. */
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
