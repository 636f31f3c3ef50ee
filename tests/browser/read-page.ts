import { vi } from "vitest";

/** The first element that matches a selector. The test expects that there is one. */
export const find = <Found extends HTMLElement>(selector: string) =>
  document.querySelector<Found>(selector) as Found;

export const findAll = <Found extends HTMLElement>(selector: string) => [
  ...document.querySelectorAll<Found>(selector),
];

/** The text of the page, or of a part of it. */
export const read = (element: Element = document.body) => element.textContent?.replace(/\s+/g, " ").trim();

/** Waits until the browser has drawn the page and called all observers. */
export const nextFrames = () =>
  new Promise((resolve) => requestAnimationFrame(() => requestAnimationFrame(resolve)));

/** Moves the clock forward, so that the next tap is not ignored as a double tap. */
export const passDoubleTapTime = () => vi.spyOn(performance, "now").mockReturnValue(performance.now() + 1000);
