import { readInert } from "../markup/inert-page";
import { decodePercents } from "./url";

export const isString = (value: unknown): value is string => typeof value === "string";
export const isEmpty = (value: unknown) => value === "";

/** Makes a text usable in an id: "Food & Drinks" becomes "Food--Drinks". */
export const stripSpecialChars = (text: string) => text.replace(/[^a-zA-Z0-9\s]/g, "").replace(/\s/g, "-");

/** What a customer reads of a text that may hold markup. Nothing in it runs or loads. */
export function displayedText(text: string) {
  return /[<&]/.test(text) ? (readInert(text).textContent ?? "") : text;
}

/** What a customer reads of a text that may hold markup and percent escapes. */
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
