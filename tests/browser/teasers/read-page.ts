export const find = (selector: string) => document.querySelector(selector) as HTMLElement;

/** What can be read on the page or in a part of it. */
export const read = (element: Element = document.body) => element.textContent?.replace(/\s+/g, " ").trim();
