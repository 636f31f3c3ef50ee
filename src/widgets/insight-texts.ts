/*
 * Fills a place with insights as plain paragraphs, taken from the payload of the config or else
 * requested through `quorvane`. Both ways end in one private method, which draws the paragraphs,
 * the message for an empty inbox, or an error whose button runs the start again.
 */
import {
  errorMessage,
  fill,
  html,
  isPlainMap,
  isXssScriptDetected,
  noInsightsMessage,
  onPress,
  type PlainMap,
  PWidgetCtrl,
  quorvane,
  texts,
  type Widget,
} from "#core";
import "./insight-texts.css";
import "./messages.css";

const insightText = ({ text }: PlainMap) =>
  html`<p class="quorv-insight-text" dir="auto">${String(text ?? "")}</p>`;

/** The customer's insights as plain texts, or the message that stands in their place. */
export class InsightTexts extends PWidgetCtrl implements Widget {
  /**
   * Set by `stop` and never reset, so a reply that comes later leaves the place untouched.
   */
  private isStopped = false;

  start(place: Element) {
    const { payload, bankInfo } = this.config;
    const show = (reply?: unknown) => {
      if (!this.isStopped) this.show(place, reply);
    };
    if (payload) show(payload);
    else quorvane.getInboxInsights(bankInfo, show, () => show());
  }

  stop() {
    this.isStopped = true;
  }

  private show(place: Element, reply: unknown) {
    // A failed request passes no reply. `Object(undefined)` is an empty object, so `insights` is
    // undefined and the error appears instead of an exception.
    const insights = Object(reply).insights;
    if (!Array.isArray(insights) || isXssScriptDetected(JSON.stringify(reply))) this.showError(place);
    else if (insights.length === 0) showEmptyInbox(place);
    else fill(place, html`${insights.filter(isPlainMap).map(insightText)}`);
  }

  private showError(place: Element) {
    const message = errorMessage({
      textLarge: texts.getText("OhNo"),
      textSmall: texts.getText("inboxTechnicalIssues"),
      imgClass: "errorImage",
      btnText: texts.getText("TryAgain"),
    });
    fill(place, message);
    // The button exists only after `fill` has drawn the message.
    const button = place.querySelector(".quorvane-no-insights-btn");
    if (button) onPress(button, () => this.start(place));
  }
}

function showEmptyInbox(place: Element) {
  const message = noInsightsMessage({
    textLarge: texts.getText("noInsigthsTextSecondMsg"),
    textSmall: texts.getText("noInsigthsTextFirstMsg"),
    imgClass: "noInsights",
  });
  fill(place, message);
}
