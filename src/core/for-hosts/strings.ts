import { isPlainMap } from "../tools/own-entries";
import { isString } from "../tools/strings";
import { escapePattern } from "../tools/url";

export const isValidString = (value: unknown): value is string => isString(value) && value !== "";

/** Shortens words that are longer than a line. */
export function truncateLongWords(sentence: string | undefined, maximum: number) {
  if (!sentence?.trim()) return "";
  const cut = (word: string) => `${word.slice(0, Math.max(0, maximum - 6))}...`;
  return sentence
    .split(" ")
    .map((word) => (word.length > maximum ? cut(word) : word))
    .join(" ");
}

/** Removes script elements from a text. This does not make a text safe for the page: use `markup()`. */
export const stripTags = (text: string) => text?.replace(/<script.*<\/script>/gi, "");

const singleElement = /^<([a-z][a-z0-9]*)\b.*<\/\1>$/i;

/** Turns line feeds into `<br />`, also inside lists and maps, except in texts for screen readers. */
export function replaceNewLine(value: unknown): unknown {
  if (isString(value)) {
    const oneLine = value.replaceAll("\n", "");
    return singleElement.test(oneLine) ? oneLine : value.replaceAll("\n", "<br />");
  }
  if (Array.isArray(value) || isPlainMap(value)) {
    for (const [key, entry] of Object.entries(value)) {
      if (!/speaking/i.test(key)) Object.assign(value, { [key]: replaceNewLine(entry) });
    }
  }
  return value;
}

export const decodeHTMLSpecialCharecters = (text: string) => text.replace("&amp;", "&");

/** The value of an element's `className`, which is an object for SVG elements. */
type ClassList = string | { animVal: string };

export function removeClass(classes: ClassList, name: string) {
  const text = isString(classes) ? classes : classes.animVal;
  return text.replace(new RegExp(`(^|\\s)${escapePattern(name)}(\\s|$)`), " ");
}

export const addClass = (classes: ClassList, name: string) => `${removeClass(classes, name)} ${name}`;

export class StringBuffer {
  readonly buffer: string[] = [];

  append(text: string) {
    this.buffer.push(text);
    return this;
  }

  toString() {
    return this.buffer.join("");
  }
}
