import { vi } from "vitest";

/** The first element that a selector finds. A test that names one expects it to be there. */
export const find = <Found extends HTMLElement>(selector: string) =>
  document.querySelector<Found>(selector) as Found;

export const findAll = <Found extends HTMLElement>(selector: string) => [
  ...document.querySelectorAll<Found>(selector),
];

/** What can be read on the page or in a part of it. */
export const read = (element: Element = document.body) => element.textContent?.replace(/\s+/g, " ").trim();

/** Waits until the browser has laid out and drawn the page, and told observers of its sizes and scrolling. */
export const nextFrames = () =>
  new Promise((resolve) => requestAnimationFrame(() => requestAnimationFrame(resolve)));

/** Moves the clock forward, so that the next tap does not count as the second half of a double tap. */
export const letTapPass = () => vi.spyOn(performance, "now").mockReturnValue(performance.now() + 1000);
