/**
 * Finds a part of the editor. If the story has none, returns a new element that is not on the page, so that callers
 * need no check.
 */
export const findPart = (editor: HTMLElement, selector: string) =>
  editor.querySelector<HTMLInputElement>(selector) ?? document.createElement("input");

export const findParts = (editor: HTMLElement, selector: string) => [
  ...editor.querySelectorAll<HTMLElement>(selector),
];

export const textOf = (element: Element) => (element.textContent ?? "").trim();
