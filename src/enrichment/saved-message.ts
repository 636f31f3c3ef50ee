import { append, html, markupTemplate, onPress, texts } from "#core";

/** How long the message stays, and how long it fades, in milliseconds. */
const stay = 2500;
const fade = 500;

/**
 * Shows a message in a row of its own under the story, and has it read aloud. One about a failure stays until the
 * customer closes it.
 */
export function showMessage(container: HTMLElement, text: string, isFailure = false) {
  const region = findRegion(container);
  region.replaceChildren();
  const message = append(region, markupTemplate("pstory-block-confirmation-text")({ text }));
  const close = message?.querySelector<HTMLElement>(".pstory-block-confirmation-msg-close");
  if (!message || !close) return;
  const remove = () => {
    message.classList.add("quorv-close");
    setTimeout(() => message.remove(), fade);
  };
  Object.assign(close, { role: "button", tabIndex: 0, ariaLabel: texts.getText("close") });
  onPress(close, remove);
  if (isFailure) message.classList.add("quorv-error");
  else setTimeout(remove, stay);
}

/** Screen readers read new content only in a live region that already exists. */
export function findRegion(container: HTMLElement) {
  const region = container.querySelector<HTMLElement>(":scope > [role=status]");
  return region ?? (append(container, html`<div role="status"></div>`) as HTMLElement);
}
