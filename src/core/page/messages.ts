import { markup } from "../markup/harmless-markup";
import { html, type MarkupValue, when } from "../markup/html";
import { markupTemplate, registerTemplates } from "../markup/templates";
import { isOnWeb } from "../session/session";
import { texts } from "../texts/texts";
import { fill, onPress } from "./elements";

/** The texts of a message box. */
export interface MessageTexts {
  /** The template of the box, if not the usual one. */
  templateId?: string;
  textLarge?: string;
  textSmall?: string;
  /** The class for the picture: "errorImage" or "noInsights". */
  imgClass?: string;
  /** The label of the button to try again. Without it there is no button. */
  btnText?: string;
  /** The only line of the box for an empty filter tab. */
  text?: string;
}

interface MessageContext extends MessageTexts {
  isMobileDevice?: boolean;
}

/** `showFailure` finds the button by its class. */
function errorBox(context: MessageContext, buttonClass: string, write: (text?: string) => MarkupValue) {
  const { textLarge, textSmall, imgClass, btnText, isMobileDevice } = context;
  return html`
    <div id="quorvane-error-container"${when(isMobileDevice, () => html` class="quorv-mobile-err"`)}>
      <div class="quorvane-error-img ${imgClass}"></div>
      <div class="quorvane-error-larg" role="heading" aria-level="1">${write(textLarge)}</div>
      <div class="quorvane-error-small">${write(textSmall)}</div>
      <div class="${buttonClass}"${when(btnText, () => html` role="button" tabindex="0"`)}>
        <span class="quorvane-btn-text">${btnText}</span>
      </div>
    </div>`;
}

registerTemplates({
  "error-msg": (context: MessageContext) => errorBox(context, "quorvane-no-insights-btn", (text) => text),

  "tmpl-quorv-widget-story-error": (context: MessageContext) =>
    errorBox(context, "quorvane-no-story-btn", markup),

  "no-insights-message": ({ textLarge, textSmall, imgClass, isMobileDevice }: MessageContext) => html`
    <div id="quorvane-no-insights-container"${when(isMobileDevice, () => html` class="quorv-mobile-err"`)}>
      <div class="quorvane-no-insights-img ${imgClass}"></div>
      <div class="quorvane-no-insights-small" role="heading" aria-level="1">${textSmall}</div>
      <div class="quorvane-no-insights-larg">${textLarge}</div>
    </div>`,

  "no-filtered-insights-msg": ({ text, isMobileDevice }: MessageContext) => html`
    <div id="quorvane-no-insights-filter-container"${when(isMobileDevice, () => html` class="quorv-mobile-msg"`)}>
      <div class="quorvane-nothing-toshow-img"></div>
      <div class="quorvane-nothing-toshow-msg">${text}</div>
    </div>`,
});

/** Creates the markup of a message that a widget shows instead of its content. */
const messageBox =
  (defaultId: string) =>
  ({ templateId, ...texts }: MessageTexts) => {
    return markupTemplate(templateId || defaultId)(isOnWeb() ? texts : { ...texts, isMobileDevice: true });
  };

export const errorMessage = messageBox("error-msg");

/** The texts of the usual error message. */
const failureTexts = (): MessageTexts => ({
  textLarge: texts.getText("OhNo"),
  textSmall: texts.getText("inboxTechnicalIssues"),
  imgClass: "errorImage",
  btnText: texts.getText("TryAgain"),
});

/** Shows an error instead of the content, with a button to try again. `changes` replace its template or texts. */
export function showFailure(container: Element, onRetry: () => void, changes: MessageTexts = {}) {
  fill(container, errorMessage({ ...failureTexts(), ...changes }));
  const button = container.querySelector(".quorvane-no-insights-btn, .quorvane-no-story-btn");
  if (button) onPress(button, onRetry);
}

export const noInsightsMessage = messageBox("no-insights-message");
export const noFilteredInsightsMessage = messageBox("no-filtered-insights-msg");
