import { session } from "../api/session";
import { append, onPress } from "../page/elements";
import { storySettings } from "../settings/story-settings";
import { texts } from "../texts/texts";
import { markup } from "./harmless-markup";
import { html } from "./html";
import { markupTemplate, registerTemplates } from "./templates";

registerTemplates({
  "pstory-block-confirmation-text": ({ text }: { text: string }) => html`
    <div class="pstory-block-confirmation-msg-container">
      <div class="pstory-block-confirmation-msg-txt">${markup(text)}</div>
      <div class="pstory-block-confirmation-msg-close"></div>
    </div>`,
});

/** How long a closed notice fades, in milliseconds. */
const fadeTime = 500;

/** Shows a message in a row of its own, with a button that closes it. Returns a function that does the same. */
export function showNotice(container: Element, text: string, onClose?: () => void) {
  const notice = append(container, markupTemplate("pstory-block-confirmation-text")({ text }));
  const button = notice?.querySelector<HTMLElement>(".pstory-block-confirmation-msg-close");
  const close = () => {
    notice?.classList.add("quorv-close");
    setTimeout(() => notice?.remove(), fadeTime);
    onClose?.();
  };
  if (button) {
    Object.assign(button, { role: "button", tabIndex: 0, ariaLabel: texts.getText("close") });
    onPress(button, close);
  }
  return close;
}

/** The customer who has not yet closed the notice that a change was not saved. */
let uninformed: { userId?: string } | undefined;

const findRoot = () => document.querySelector("#quorv-responsive-container");
const findAlert = () => findRoot()?.querySelector(":scope > [role=alert]");

/**
 * Says that a change was not saved. The screen on which it was made may be gone by then, so the notice is on whatever
 * the customer sees, and on all screens that follow, until it is closed.
 */
export function tellNotSaved() {
  uninformed = { userId: session.config.userId };
  findAlert()?.remove();
  showNotSaved();
}

/** Called by each start, since it draws the page anew. */
export function showNotSaved() {
  const root = findRoot();
  if (!root || findAlert() || !uninformed || uninformed.userId !== session.config.userId) return;
  // Screen readers read a text that comes into an alert.
  const alert = append(root, html`<div role="alert" dir="${storySettings.direction}"></div>`);
  if (!alert) return;
  showNotice(alert, texts.getText("transactionNotSaved"), () => {
    uninformed = undefined;
  });
}
