import type { ElementLike } from "../api/contracts";
import { markup } from "../markup/harmless-markup";
import { html } from "../markup/html";
import { storySettings } from "../settings/story-settings";
import { dayName, dayNumber, monthName, yearNumber } from "../tools/dates";
import { append, contentSize, elementOf, elementsOf, prepend } from "./elements";

const formControls = "input, select, textarea, button";
const named = "[role], [aria-label], [aria-labelledby]";

function ownText(element: Element) {
  const texts = [...element.childNodes].filter((node) => node.nodeType === Node.TEXT_NODE);
  return texts
    .map((node) => node.nodeValue)
    .join("")
    .trim();
}

/** Can a screen reader land on the element? Text of its child elements does not count: they are landed on themselves. */
export function isFocusable(value: ElementLike) {
  const element = elementOf(value);
  if (!element || element.closest('[aria-hidden="true"]')) return false;
  return element.matches(`${formControls}, ${named}`) || ownText(element) !== "";
}

/** The first element inside the given ones on which a screen reader can land. */
export function firstChildFocusable(value?: ElementLike | null): HTMLElement | false {
  const inside = elementsOf(value).flatMap((element) => [...element.querySelectorAll<HTMLElement>("*")]);
  return inside.find(isFocusable) ?? false;
}

const mouseFocus = "quorvane-mouse-focus";
const tracked = new WeakMap<Element, AbortController>();

/** Marks what received the focus by a mouse press, so that the styles can leave out its focus ring. */
export function trackFocus(value?: ElementLike | null) {
  const element = elementOf(value);
  if (!element) return;
  tracked.get(element)?.abort();
  const tracking = new AbortController();
  tracked.set(element, tracking);

  let byMouse = false;
  const listen = (type: string, handler: (target: Element) => void) => {
    const options = { signal: tracking.signal };
    element.addEventListener(type, (event) => handler(event.target as Element), options);
  };
  listen("keydown", () => {
    byMouse = false;
  });
  listen("mousedown", () => {
    byMouse = true;
  });
  listen("focusin", (target) => {
    if (byMouse) target.classList.add(mouseFocus);
  });
  listen("focusout", (target) => target.classList.remove(mouseFocus));
}

/**
 * Moves the focus where no key has led, so that keyboard and screen reader go on from there. The ring comes with the
 * next key.
 */
export function focusQuietly(element: HTMLElement) {
  const showRing = () => element.classList.remove(mouseFocus);
  element.classList.add(mouseFocus);
  element.addEventListener("blur", showRing, { once: true });
  element.addEventListener("keydown", showRing, { once: true });
  element.focus({ preventScroll: true });
}

const hiddenText = (text: unknown, wrapperClass: string) => html`
  <div class="${wrapperClass}"><span class="quorv-accessibility-read" role="text">${markup(text)}</span></div>`;

function sizeHiddenText(wrapper: Element | null, width: number, height: number) {
  const text = wrapper?.querySelector("span");
  if (text) Object.assign(text.style, { width: `${width}px`, height: `${height}px` });
}

/** Puts a hidden text before the content of an element, as large as the element: a finger on it finds the text. */
export function addAltTextToElement(value: ElementLike, text: unknown) {
  for (const element of elementsOf(value)) {
    const classes = "quorv-accessibility-wrapper quorv-accessibility-account-selector";
    const wrapper = prepend(element, hiddenText(text, classes));
    sizeHiddenText(wrapper, contentSize(element).width, element.offsetHeight);
  }
}

/** Puts a hidden text of one pixel after the content of an element. */
export function appendAltTextToElement(value: ElementLike, text: unknown) {
  for (const element of elementsOf(value)) {
    sizeHiddenText(append(element, hiddenText(text, "quorv-accessibility-wrapper")), 1, 1);
  }
}

/** Lets keyboard and screen reader reach an element. */
export function putFocusAttr(value: ElementLike) {
  for (const element of elementsOf(value)) {
    element.setAttribute("tabindex", "0");
    element.setAttribute("aria-hidden", "false");
  }
}

/** Takes an element out of reach of keyboard and screen reader. */
export function removeFocusAttr(value: ElementLike) {
  for (const element of elementsOf(value)) {
    element.setAttribute("tabindex", "-1");
    element.setAttribute("aria-hidden", "true");
    element.setAttribute("role", "none");
    element.blur();
  }
}

/** Moves the focus to an element, also when it has it: screen readers then read it again. */
export function putFocus(value: ElementLike) {
  putFocusAttr(value);
  const element = elementOf(value);
  element?.blur();
  setTimeout(() => element?.focus(), 10);
}

/** What can be read in the given elements, piece by piece, each followed by ", ". An amount is one piece. */
export function getElementChildNodesText(value?: ElementLike | null): string {
  return elementsOf(value).map(readableText).join("");
}

function readableText(element: Element): string {
  const text = element.textContent ?? "";
  if (element.classList.contains("quorv-amount")) return `${text}, `;
  if (element.childElementCount > 0) return [...element.children].map(readableText).join("");
  return text === "" || element.classList.contains("quorv-accessibility-no-read") ? "" : `${text}, `;
}

/** What a text says aloud: amounts and the like in their own words, and nothing that is only for the eye. */
export function spokenText(element: Element): string {
  const pieces = [...element.childNodes].map((node) => {
    if (!(node instanceof Element)) return node.textContent;
    if (node.ariaHidden === "true") return "";
    return node.ariaLabel ?? spokenText(node);
  });
  return pieces.join("");
}

/** How a date is read aloud in a Hebrew story; other languages need no help and get nothing. */
export function formatAccessibleDate(date: string) {
  const day = dayNumber(date);
  if (!["he", "HE", "He"].includes(storySettings.getConfig("lang")) || typeof day === "string")
    return undefined;
  const article = day > 10 ? "ה" : "";
  return `${article}${dayName(date, "he")} ל${monthName(date, "he")} ${yearNumber(date)}`;
}
