let body: HTMLElement | undefined;

/** Reads markup in a page that is never shown: nothing in it runs or loads. The next reading takes its place. */
export function readInert(text: string) {
  body ??= document.implementation.createHTMLDocument("").body;
  body.innerHTML = text;
  return body;
}
