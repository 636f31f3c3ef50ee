import { readInert } from "../markup/inert-page";
import { isPlainMap } from "./own-entries";
import { decodePercents, escapePattern } from "./url";

export const isString = (value: unknown): value is string => typeof value === "string";
export const isEmpty = (value: unknown) => value === "";
export const isValidString = (value: unknown): value is string => isString(value) && value !== "";

/** Makes a text usable in an id: "Food & Drinks" becomes "Food--Drinks". */
export const stripSpecialChars = (text: string) => text.replace(/[^a-zA-Z0-9\s]/g, "").replace(/\s/g, "-");

/** What a customer reads of a text that may hold markup. Nothing in it runs or loads. */
export function displayedText(text: string) {
  return /[<&]/.test(text) ? (readInert(text).textContent ?? "") : text;
}

/** The same for a text that may also hold percent escapes. */
export const extractContent = (text: string) => displayedText(decodePercents(text, decodeURI));

/** The width of a text in the page's own type. */
export function textWidth(text: string) {
  const measure = document.createElement("div");
  measure.id = "quorv-text-width";
  measure.textContent = text;
  Object.assign(measure.style, { position: "absolute", visibility: "hidden" });
  document.body.append(measure);
  const { width } = measure.getBoundingClientRect();
  measure.remove();
  return width;
}

/** Cuts words that are longer than a line may be. */
export function truncateLongWords(sentence: string | undefined, maximum: number) {
  if (!sentence?.trim()) return "";
  const cut = (word: string) => `${word.slice(0, Math.max(0, maximum - 6))}...`;
  return sentence
    .split(" ")
    .map((word) => (word.length > maximum ? cut(word) : word))
    .join(" ");
}

/** Takes script elements out of a text. It makes no text safe for the page: `markup()` does. */
export const stripTags = (text: string) => text?.replace(/<script.*<\/script>/gi, "");

const singleElement = /^<([a-z][a-z0-9]*)\b.*<\/\1>$/i;

/** Turns line feeds into line breaks, also inside lists and maps; texts that are only spoken stay as they are. */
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

/** A class attribute; that of an SVG element is an object. */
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
