import { markup } from "../markup/harmless-markup";
import { html } from "../markup/html";
import type { ElementLike } from "../session/host";
import { storySettings } from "../settings/story-settings";
import { dayNumber, monthName, yearNumber } from "../texts/dates";
import { monthNames } from "../texts/name-tables";
import { texts } from "../texts/texts";
import { displayedText } from "../tools/strings";
import { append, elementsOf, prepend } from "./elements";

const hiddenText = (text: unknown, wrapperClass: string) => html`
  <div class="${wrapperClass}"><span class="quorv-accessibility-read" role="text">${markup(text)}</span></div>`;

function sizeHiddenText(wrapper: Element | null, width: number, height: number) {
  const text = wrapper?.querySelector("span");
  if (text) Object.assign(text.style, { width: `${width}px`, height: `${height}px` });
}

let sizes: ResizeObserver | undefined;

/**
 * The browser reports sizes after its layout, and again when the phone is rotated. Measuring them here would force a
 * layout each time.
 */
const observeSizes = () =>
  new ResizeObserver((entries) => {
    const measured = entries.map(({ target, contentRect }) => ({
      wrapper: target.querySelector(":scope > .quorv-accessibility-wrapper"),
      width: contentRect.width,
      height: (target as HTMLElement).offsetHeight,
    }));
    for (const { wrapper, width, height } of measured) sizeHiddenText(wrapper, width, height);
  });

/** Keeps the hidden text in an element as large as the element, so that screen readers find it under a finger. */
export function fitHiddenText(element: Element) {
  sizes ??= observeSizes();
  sizes.observe(element);
}

/** Adds a text for screen readers before the content of an element, as large as the element. */
export function addAltTextToElement(value: ElementLike, text: unknown) {
  for (const element of elementsOf(value)) {
    prepend(element, hiddenText(text, "quorv-accessibility-wrapper quorv-accessibility-account-selector"));
    fitHiddenText(element);
  }
}

/** Adds a text for screen readers after the content of an element, one pixel large. */
export function appendAltTextToElement(value: ElementLike, text: unknown) {
  for (const element of elementsOf(value)) {
    sizeHiddenText(append(element, hiddenText(text, "quorv-accessibility-wrapper")), 1, 1);
  }
}

/**
 * The text of a row for screen readers: the texts of its elements, each followed by ", ". An amount is one text. Words
 * beside a formatted value, as in "Usually $64", are included.
 */
export function spokenRow(row: Node): string {
  const { classList } = row as Element;
  if (classList && !classList.contains("quorv-amount")) {
    let pieces = "";
    if (classList.contains("quorv-accessibility-no-read")) return pieces;
    for (let child = row.firstChild; child; child = child.nextSibling) pieces += spokenRow(child);
    return pieces;
  }
  const text = (row.textContent ?? "").trim();
  return text && `${text}, `;
}

/** The text of an element for screen readers: labels replace what they label, and hidden elements are left out. */
export function spokenText(element: Element): string {
  const pieces = [...element.childNodes].map((node) => {
    if (!(node instanceof Element)) return node.textContent;
    if (node.ariaHidden === "true") return "";
    return node.ariaLabel ?? spokenText(node);
  });
  return pieces.join("");
}

const outerLabel = /^\s*<[^>]*?\saria-label=(["'])(.*?)\1/s;

/** The label in the markup of a formatted amount. For other texts it is empty. */
export const spokenAmountOf = (label = "") => displayedText(outerLabel.exec(label)?.[2] ?? "");

/** The label of a month for screen readers: "April 2026" for "Apr 2026". Other labels are returned unchanged. */
export function spokenMonth(label: unknown) {
  const { lang } = storySettings.configMap;
  const [names, shortNames = []] = [monthNames[lang], monthNames[`${lang}-short`]];
  return String(label ?? "").replace(/^\D*[^\s\d]/, (name) => names?.[shortNames.indexOf(name)] ?? name);
}

/** Writes a share for screen readers: "3 out of 5". */
export const spokenShare = (count: number, total: number) =>
  `${count} ${texts.getText("accessibilityOutOfTxt")} ${total}`;

/** Writes a position for screen readers: "2 of 5". */
export const spokenPosition = (index: number, count: number) =>
  `${index + 1} ${texts.getText("accessibilityOfLbl")} ${count}`;

/** The date for screen readers in a Hebrew story, "12 במאי 2026". For other languages it is undefined. */
export function formatAccessibleDate(date: string) {
  const day = dayNumber(date);
  if (!["he", "HE", "He"].includes(storySettings.getConfig("lang")) || typeof day === "string")
    return undefined;
  return `${day} ב${monthName(date, "he")} ${yearNumber(date)}`;
}
