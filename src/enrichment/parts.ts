/** A part of the editor. If the story leaves it out, this is a new, unused element, so that callers need no check. */
export const findPart = (editor: HTMLElement, selector: string) =>
  editor.querySelector<HTMLInputElement>(selector) ?? document.createElement("input");

export const findParts = (editor: HTMLElement, selector: string) => [
  ...editor.querySelectorAll<HTMLElement>(selector),
];

export const textOf = (element: Element) => (element.textContent ?? "").trim();
