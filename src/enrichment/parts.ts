import { texts } from "#core";

/** A part of the editor. One that the story leaves out is an element that nobody sees, so that nobody needs to ask. */
export const findPart = (editor: HTMLElement, selector: string) =>
  editor.querySelector<HTMLInputElement>(selector) ?? document.createElement("input");

export const findParts = (editor: HTMLElement, selector: string) => [
  ...editor.querySelectorAll<HTMLElement>(selector),
];

export const textOf = (element: Element) => (element.textContent ?? "").trim();

/** A text of ours, perhaps one that only this build has. */
export const say = (id: string) => texts.getText(id, undefined);
