import { parseInert } from "./inert-page";
import { decodePercents } from "./url";

export const isString = (value: unknown): value is string => typeof value === "string";
export const isEmpty = (value: unknown) => value === "";

/** Turns a text into a part of an id: "Food & Drinks" becomes "Food--Drinks". */
export const stripSpecialChars = (text: string) => text.replace(/[^a-zA-Z0-9\s]/g, "").replace(/\s/g, "-");

/** The text of markup, without its tags. Nothing in it runs or loads. */
export function displayedText(text: string) {
  return /[<&]/.test(text) ? (parseInert(text).textContent ?? "") : text;
}

/** The text of markup that may also contain percent escapes. */
export const extractContent = (text: string) => displayedText(decodePercents(text, decodeURI));

/** The width of a text in the font of the page. */
export function textWidth(text: string) {
  const element = document.createElement("div");
  element.id = "quorv-text-width";
  element.textContent = text;
  Object.assign(element.style, { position: "absolute", visibility: "hidden" });
  document.body.append(element);
  const { width } = element.getBoundingClientRect();
  element.remove();
  return width;
}
