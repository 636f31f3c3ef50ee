import type { Markup } from "../markup/html";

/** An element, a list-like wrapper of one (its first entry counts), or a selector. */
export type ElementLike = Element | ArrayLike<Element> | string;

/** The element that a host means: itself, the first of a list-like wrapper, or the first that a selector finds. */
export function elementOf(value: ElementLike | null | undefined): HTMLElement | undefined {
  if (typeof value === "string") return document.querySelector<HTMLElement>(value) ?? undefined;
  if (value instanceof Element) return value as HTMLElement;
  return value?.[0] as HTMLElement | undefined;
}

/** Every element that a host means: itself, all of a list-like wrapper, or all that a selector finds. */
export function elementsOf(value: ElementLike | null | undefined): HTMLElement[] {
  if (typeof value === "string") return [...document.querySelectorAll<HTMLElement>(value)];
  // A form or a list box is an element with entries of its own, so it is asked first.
  if (value instanceof Element) return [value as HTMLElement];
  return Array.from(value ?? []) as HTMLElement[];
}

function numberUntilFree(wanted: string, isTaken: (name: string) => boolean) {
  let name = wanted;
  for (let number = 2; isTaken(name); number++) name = `${wanted}-${number}`;
  return name;
}

/** The id that is wanted, with a number at its end if another widget on the page has it already. */
export const freeId = (wanted: string) =>
  numberUntilFree(wanted, (id) => document.getElementById(id) !== null);

/** The name for a group of radio buttons, with a number at its end if another group on the page has it already. */
export const freeGroup = (wanted: string) =>
  numberUntilFree(wanted, (name) => document.getElementsByName(name).length > 0);

/** Replaces the content of an element. */
export function fill(element: Element, content: Markup) {
  element.innerHTML = content.toString();
}

/** Adds markup at the end of an element and returns the last element added. */
export function append(element: Element, content: Markup) {
  element.insertAdjacentHTML("beforeend", content.toString());
  return element.lastElementChild as HTMLElement | null;
}

/** Adds markup at the start of an element and returns the first element added. */
export function prepend(element: Element, content: Markup) {
  element.insertAdjacentHTML("afterbegin", content.toString());
  return element.firstElementChild as HTMLElement | null;
}

export const isPressKey = ({ key }: KeyboardEvent) => key === "Enter" || key === " ";

/** Runs a handler when a control is used: by a tap, or from the keyboard with Enter or Space. */
export function onPress(control: Element, handler: (event: Event) => void) {
  control.addEventListener("click", handler);
  control.addEventListener("keydown", (event) => {
    if (!isPressKey(event as KeyboardEvent)) return;
    // A real button would press itself once more.
    event.preventDefault();
    handler(event);
  });
}

/** Lets Enter and Space click what a selector finds in an element, where the browser does not. */
export function clickByKeys(container: Element, selector: string) {
  container.addEventListener("keydown", (event) => {
    const control = event.target as HTMLElement;
    if (!isPressKey(event as KeyboardEvent) || !control.matches(selector)) return;
    event.preventDefault();
    control.click();
  });
}

/** Taps that follow each other faster, in milliseconds, are one. */
const doubleTapTime = 500;

/** Lets a double tap count once, where the app gets an event for it or the page changes under the finger. */
export function oncePerTap<Arguments extends unknown[]>(handler: (...given: Arguments) => void) {
  let calledAt = Number.NEGATIVE_INFINITY;
  return (...given: Arguments) => {
    const now = performance.now();
    if (now - calledAt < doubleTapTime) return;
    calledAt = now;
    handler(...given);
  };
}

/** Size of an element's content, without padding and border. */
export function contentSize(element: Element) {
  const style = getComputedStyle(element);
  const number = (text: string) => Number.parseFloat(text) || 0;
  const { width, height } = element.getBoundingClientRect();
  const horizontal = [style.paddingLeft, style.paddingRight, style.borderLeftWidth, style.borderRightWidth];
  const vertical = [style.paddingTop, style.paddingBottom, style.borderTopWidth, style.borderBottomWidth];
  return {
    width: horizontal.reduce((left, part) => left - number(part), width),
    height: vertical.reduce((left, part) => left - number(part), height),
  };
}
