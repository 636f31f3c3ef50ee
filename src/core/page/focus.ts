import type { ElementLike } from "../session/host";
import { abort } from "../tools/abort";
import { isOnDesktop } from "./browser-detector";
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

/** The customer's latest input on the page: a key, or a press of the mouse or a finger. */
let input = { type: "", key: "", x: 0, y: 0, time: 0 };
const rememberInput = (event: Event & Partial<KeyboardEvent & MouseEvent>) => {
  const { type, key = "", clientX: x = 0, clientY: y = 0, timeStamp: time } = event;
  // A held key is one press.
  if (!event.repeat) input = { type, key, x, y, time };
};

export const latestInput = () => input;

/** May be called again: browsers add a listener only once. */
export function watchInput() {
  for (const type of ["keydown", "mousedown"] as const) addEventListener(type, rememberInput, true);
}

/** Marks elements that got the focus by a mouse press, so that the styles hide their focus ring. */
export function trackFocus(value?: ElementLike | null) {
  const element = elementOf(value);
  if (!element) return;
  watchInput();
  abort(trackers.get(element));
  const tracker = new AbortController();
  trackers.set(element, tracker);

  const listen = (type: string, handler: (target: Element) => void) => {
    const options = { signal: tracker.signal };
    element.addEventListener(type, (event) => handler(event.target as Element), options);
  };
  listen("focusin", (target) => {
    if (input.type === "mousedown") target.classList.add(mouseFocusClass);
  });
  listen("focusout", (target) => target.classList.remove(mouseFocusClass));
}

/**
 * Moves the focus, so that keyboard and screen reader continue from there. Its ring is shown only after a key. On phones
 * and tablets, keys are part of the screen.
 */
export function focusWithoutRing(element: HTMLElement) {
  // Elements that the Tab key does not reach can only get the focus with this attribute.
  if (element.tabIndex < 0) element.tabIndex = -1;
  const showRing = () => element.classList.remove(mouseFocusClass);
  element.classList.toggle(mouseFocusClass, !(input.type === "keydown" && isOnDesktop()));
  element.addEventListener("blur", showRing, { once: true });
  // Not for the key that has just moved the focus here from inside the element
  element.addEventListener("keydown", showRing, { once: true, capture: true });
  element.focus({ preventScroll: true });
}

/** For something that opens by itself. Who types into a field, such as the search of the host's page, goes on there. */
export function focusUnlessTyping(element: HTMLElement) {
  let focused = document.activeElement;
  // The field may be inside a web component.
  while (focused?.shadowRoot?.activeElement) focused = focused.shadowRoot.activeElement;
  if (!focused?.matches(":read-write")) focusWithoutRing(element);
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
