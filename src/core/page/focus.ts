import { abort } from "../tools/abort";
import type { ElementLike } from "./elements";
import { elementOf, elementsOf } from "./elements";

const formControls = "input, select, textarea, button";
const namedElements = "[role], [aria-label], [aria-labelledby]";

function ownText(element: Element) {
  const texts = [...element.childNodes].filter((node) => node.nodeType === Node.TEXT_NODE);
  return texts
    .map((node) => node.nodeValue)
    .join("")
    .trim();
}

/**
 * Can a screen reader stop at the element? The text of child elements does not count, since it stops at those instead.
 */
export function isFocusable(value: ElementLike) {
  const element = elementOf(value);
  if (!element || element.closest('[aria-hidden="true"]')) return false;
  return element.matches(`${formControls}, ${namedElements}`) || ownText(element) !== "";
}

/** The first element inside the given ones at which a screen reader can stop. */
export function firstChildFocusable(value?: ElementLike | null): HTMLElement | false {
  const inside = elementsOf(value).flatMap((element) => [...element.querySelectorAll<HTMLElement>("*")]);
  return inside.find(isFocusable) ?? false;
}

const mouseFocusClass = "quorvane-mouse-focus";
const trackers = new WeakMap<Element, AbortController>();

/** Marks elements that got the focus by a mouse press, so that the styles hide their focus ring. */
export function trackFocus(value?: ElementLike | null) {
  const element = elementOf(value);
  if (!element) return;
  abort(trackers.get(element));
  const tracker = new AbortController();
  trackers.set(element, tracker);

  let byMouse = false;
  const listen = (type: string, handler: (target: Element) => void) => {
    const options = { signal: tracker.signal };
    element.addEventListener(type, (event) => handler(event.target as Element), options);
  };
  listen("keydown", () => {
    byMouse = false;
  });
  listen("mousedown", () => {
    byMouse = true;
  });
  listen("focusin", (target) => {
    if (byMouse) target.classList.add(mouseFocusClass);
  });
  listen("focusout", (target) => target.classList.remove(mouseFocusClass));
}

/**
 * Moves the focus without showing its ring, so that keyboard and screen reader continue from there. The next key shows
 * the ring.
 */
export function focusWithoutRing(element: HTMLElement) {
  // Elements that the Tab key does not reach can only get the focus with this attribute.
  if (element.tabIndex < 0) element.tabIndex = -1;
  const showRing = () => element.classList.remove(mouseFocusClass);
  element.classList.add(mouseFocusClass);
  element.addEventListener("blur", showRing, { once: true });
  element.addEventListener("keydown", showRing, { once: true });
  element.focus({ preventScroll: true });
}

/** Makes elements reachable by keyboard and screen reader. */
export function putFocusAttr(value: ElementLike) {
  for (const element of elementsOf(value)) {
    element.tabIndex = 0;
    element.ariaHidden = "false";
  }
}

/** Makes elements unreachable by keyboard and screen reader. */
export function removeFocusAttr(value: ElementLike) {
  for (const element of elementsOf(value)) {
    element.tabIndex = -1;
    element.ariaHidden = "true";
    element.setAttribute("role", "none");
    element.blur();
  }
}

/**
 * Moves the focus to an element. If it already has the focus, it gets it again, so that screen readers read it again.
 */
export function putFocus(value: ElementLike, options?: FocusOptions) {
  putFocusAttr(value);
  const element = elementOf(value);
  element?.blur();
  setTimeout(() => element?.focus(options), 10);
}
