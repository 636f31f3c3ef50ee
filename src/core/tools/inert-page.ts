let body: HTMLElement | undefined;

/** Parses markup without running or loading anything in it. Each call replaces the result of the one before. */
export function parseInert(text: string) {
  body ??= document.implementation.createHTMLDocument("").body;
  body.innerHTML = text;
  return body;
}
