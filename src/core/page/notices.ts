import { markup } from "../markup/harmless-markup";
import { html } from "../markup/html";
import { markupTemplate, registerTemplates } from "../markup/templates";
import { session } from "../session/session";
import { storySettings } from "../settings/story-settings";
import { type TextId, texts } from "../texts/texts";
import { stayAboveKeyboard } from "./dialog";
import { append, onPress } from "./elements";

registerTemplates({
  "pstory-block-confirmation-text": ({ text }: { text: string }) => html`
    <div class="pstory-block-confirmation-msg-container">
      <div class="pstory-block-confirmation-msg-txt">${markup(text)}</div>
      <div class="pstory-block-confirmation-msg-close"></div>
    </div>`,
});

/** Duration of the fading of a closed notice, in milliseconds. */
const fadeTime = 500;

/** Shows a message in a row of its own, with a button that closes it. Returns a function that closes it. */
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

interface Alert {
  textId: TextId;
  customer: object;
  /** What was not saved. Only changes with a name can be made again. */
  changes: Set<string | undefined>;
  element?: Element | null;
}

/** The alert that changes were not saved, until the customer closes it or has made all of them again. */
let openAlert: Alert | undefined;

const isDisplayed = (element?: Element | null) => Boolean(element?.getClientRects().length);

/**
 * Called before something is saved: returns a function that alerts this customer that it was not. The screen on which it
 * was entered may be closed by then, so the alert appears on the current screen, and on all that follow, until the
 * customer closes it.
 */
export function prepareAlert(textId: TextId = "transactionNotSaved") {
  const { customer } = session;
  return (change?: string) => {
    const earlier = openAlert?.customer === customer ? openAlert.changes : [];
    openAlert?.element?.remove();
    openAlert = { textId, customer, changes: new Set([...earlier, change]) };
    keepAlertInView();
  };
}

/** Called when a change is sent: an alert about an earlier try is outdated, unless it is also about other changes. */
export function dropAlert(change: string) {
  if (openAlert?.customer !== session.customer) return;
  if (!openAlert.changes.delete(change) || openAlert.changes.size > 0) return;
  openAlert.element?.remove();
  openAlert = undefined;
}

/** Called by each start, since it redraws its part of the page. */
export function keepAlertInView() {
  const root = [...document.querySelectorAll("#quorv-responsive-container")].find(isDisplayed);
  if (!root || !openAlert || openAlert.customer !== session.customer || isDisplayed(openAlert.element))
    return;
  openAlert.element?.remove();
  // Screen readers announce a text only if it is added to an alert that is already on the page.
  openAlert.element = append(root, html`<div role="alert" dir="${storySettings.direction}"></div>`);
  if (!openAlert.element) return;
  stayAboveKeyboard();
  showNotice(openAlert.element, texts.getText(openAlert.textId), () => {
    openAlert = undefined;
  });
}
