import { vi } from "vitest";

/** The first element that matches a selector. The test expects that there is one. */
export const find = <Found extends HTMLElement>(selector: string) =>
  document.querySelector<Found>(selector) as Found;

export const findAll = <Found extends HTMLElement>(selector: string) => [
  ...document.querySelectorAll<Found>(selector),
];

/** The text of the page, or of a part of it. */
export const read = (element: Element = document.body) => element.textContent?.replace(/\s+/g, " ").trim();

/** The characters of an element from left to right, as the customer sees them. */
export function readFromLeft(element: Element) {
  const characters: { character: string; left: number }[] = [];
  const texts = document.createTreeWalker(element, NodeFilter.SHOW_TEXT);
  for (let node = texts.nextNode(); node; node = texts.nextNode()) {
    node.parentElement?.getBoundingClientRect(); // For a range, Safari doesn't lay out what is out of view.
    for (const [i, character] of [...(node.nodeValue ?? "")].entries()) {
      const range = document.createRange();
      range.setStart(node, i);
      range.setEnd(node, i + 1);
      const { left, width } = range.getBoundingClientRect();
      // In Safari also the marks for the direction of a text have a width.
      if (width && !/\p{Cf}/u.test(character)) characters.push({ character, left });
    }
  }
  return characters
    .sort((one, other) => one.left - other.left)
    .map(({ character }) => character)
    .join("");
}

/** Waits until the browser has drawn the page and called all observers. */
export const nextFrames = () =>
  new Promise((resolve) => requestAnimationFrame(() => requestAnimationFrame(resolve)));

/** Moves the clock forward, so that the next tap is not ignored as a double tap. */
export const passDoubleTapTime = () => vi.spyOn(performance, "now").mockReturnValue(performance.now() + 1000);
