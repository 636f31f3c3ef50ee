import { abort } from "../tools/abort";
import type { ElementLike } from "./elements";
import { elementOf, elementsOf } from "./elements";

const formControls = "input, select, textarea, button";
const named = "[role], [aria-label], [aria-labelledby]";

function ownText(element: Element) {
  const texts = [...element.childNodes].filter((node) => node.nodeType === Node.TEXT_NODE);
  return texts
    .map((node) => node.nodeValue)
    .join("")
    .trim();
}

/**
 * Can a screen reader land on the element? Text of its child elements does not count: they are landed on themselves.
 */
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
  abort(tracked.get(element));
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
  // What the Tab key does not reach takes the focus only with this attribute.
  if (element.tabIndex < 0) element.tabIndex = -1;
  const showRing = () => element.classList.remove(mouseFocus);
  element.classList.add(mouseFocus);
  element.addEventListener("blur", showRing, { once: true });
  element.addEventListener("keydown", showRing, { once: true });
  element.focus({ preventScroll: true });
}

/** Lets keyboard and screen reader reach an element. */
export function putFocusAttr(value: ElementLike) {
  for (const element of elementsOf(value)) {
    element.tabIndex = 0;
    element.ariaHidden = "false";
  }
}

/** Takes an element out of reach of keyboard and screen reader. */
export function removeFocusAttr(value: ElementLike) {
  for (const element of elementsOf(value)) {
    element.tabIndex = -1;
    element.ariaHidden = "true";
    element.setAttribute("role", "none");
    element.blur();
  }
}

/** Moves the focus to an element, also when it has it: screen readers then read it again. */
export function putFocus(value: ElementLike, options?: FocusOptions) {
  putFocusAttr(value);
  const element = elementOf(value);
  element?.blur();
  setTimeout(() => element?.focus(options), 10);
}
