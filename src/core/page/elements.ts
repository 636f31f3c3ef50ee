import type { Markup } from "../markup/html";
import type { ElementLike } from "../session/host";

/**
 * The element for a value from a host: the element itself, the first one of a list, or the first match of a selector.
 */
export function elementOf(value: ElementLike | null | undefined): HTMLElement | undefined {
  if (typeof value === "string") return document.querySelector<HTMLElement>(value) ?? undefined;
  if (value instanceof Element) return value as HTMLElement;
  return value?.[0] as HTMLElement | undefined;
}

/** All elements for a value from a host: the element itself, all of a list, or all matches of a selector. */
export function elementsOf(value: ElementLike | null | undefined): HTMLElement[] {
  if (typeof value === "string") return [...document.querySelectorAll<HTMLElement>(value)];
  // Check this first: forms and list boxes are elements that also look like lists.
  if (value instanceof Element) return [value as HTMLElement];
  return Array.from(value ?? []) as HTMLElement[];
}

function findFreeName(wanted: string, isTaken: (name: string) => boolean) {
  let name = wanted;
  for (let number = 2; isTaken(name); number++) name = `${wanted}-${number}`;
  return name;
}

/** The wanted id, with a number at its end if it is already used on the page. */
export const freeId = (wanted: string) => findFreeName(wanted, (id) => document.getElementById(id) !== null);

/** The wanted name of a group of radio buttons, with a number at its end if it is already used on the page. */
export const freeGroupName = (wanted: string) =>
  findFreeName(wanted, (name) => document.getElementsByName(name).length > 0);

/** Replaces the content of an element. */
export function fill(element: Element, content: Markup) {
  element.innerHTML = content.toString();
}

const pictures = /<img\b((?:"[^"]*"|'[^']*'|[^'">])*)>/g;

/** Inserts the pictures of new markup at the positions that other elements have kept, with the attributes of those. */
function insertPictures(element: Element) {
  for (const substitute of element.querySelectorAll("[data-picture]")) {
    substitute.removeAttribute("data-picture");
    const picture = document.createElement("img");
    for (const { name, value } of substitute.attributes) picture.setAttribute(name, value);
    substitute.replaceWith(picture);
  }
}

/** Adds markup at the end of an element and returns the last element added. */
export function append(element: Element, content: Markup) {
  const text = content.toString();
  // Browsers read markup without pictures three times as fast.
  const quickText = text.replace(pictures, "<span data-picture$1></span>");
  element.insertAdjacentHTML("beforeend", quickText);
  if (quickText !== text) insertPictures(element);
  return element.lastElementChild as HTMLElement | null;
}

/** Adds markup at the start of an element and returns the first element added. */
export function prepend(element: Element, content: Markup) {
  element.insertAdjacentHTML("afterbegin", content.toString());
  return element.firstElementChild as HTMLElement | null;
}

export const isPressKey = ({ key }: KeyboardEvent) => key === "Enter" || key === " ";

/** Calls a handler when a control is tapped, or used with Enter or Space. */
export function onPress(control: Element, handler: (event: Event) => void) {
  control.addEventListener("click", handler);
  control.addEventListener("keydown", (event) => {
    if (!isPressKey(event as KeyboardEvent)) return;
    // Otherwise a real button would also send a click.
    event.preventDefault();
    handler(event);
  });
}

/** Lets Enter and Space click all elements that match a selector, where the browser does not do it. */
export function clickWithKeys(container: Element, selector: string) {
  container.addEventListener("keydown", (event) => {
    const control = event.target as HTMLElement;
    if (!isPressKey(event as KeyboardEvent) || !control.matches(selector)) return;
    event.preventDefault();
    control.click();
  });
}

/** The size of an element without padding and border. */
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
