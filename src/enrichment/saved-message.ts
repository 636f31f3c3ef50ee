import { append, html, showNotice } from "#core";

/** How long the message stays, in milliseconds. */
const messageTime = 2500;

/** Shows a message in a row of its own under the story, and has it read aloud. */
export function showMessage(container: HTMLElement, text: string) {
  const region = findRegion(container);
  region.replaceChildren();
  setTimeout(showNotice(region, text), messageTime);
}

/** Screen readers read new content only in a live region that already exists. */
export function findRegion(container: HTMLElement) {
  const region = container.querySelector<HTMLElement>(":scope > [role=status]");
  return region ?? (append(container, html`<div role="status"></div>`) as HTMLElement);
}
