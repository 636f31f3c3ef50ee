import { session } from "../api/session";
import { append, onPress } from "../page/elements";
import { storySettings } from "../settings/story-settings";
import { type TextId, texts } from "../texts/texts";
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

/** What the customer has entered in vain, and the alert about it, until that is closed. */
let loss: { textId: TextId; userId?: string; alert?: Element | null } | undefined;

const isDisplayed = (element?: Element | null) => Boolean(element?.getClientRects().length);

/**
 * Says that something was not saved. The screen on which it was entered may be gone by then, so the alert is on whatever
 * the customer sees, and on all screens that follow, until it is closed.
 */
function tellLoss(textId: TextId) {
  loss?.alert?.remove();
  loss = { textId, userId: session.config.userId };
  showLoss();
}

export const tellNotSaved = () => tellLoss("transactionNotSaved");
export const tellFeedbackNotSent = () => tellLoss("feedbackNotSent");

/** Called by each start, since it draws its part of the page anew. */
export function showLoss() {
  const root = [...document.querySelectorAll("#quorv-responsive-container")].find(isDisplayed);
  if (!root || !loss || loss.userId !== session.config.userId || isDisplayed(loss.alert)) return;
  loss.alert?.remove();
  // Screen readers read a text that comes into an alert.
  loss.alert = append(root, html`<div role="alert" dir="${storySettings.direction}"></div>`);
  if (!loss.alert) return;
  showNotice(loss.alert, texts.getText(loss.textId), () => {
    loss = undefined;
  });
}
