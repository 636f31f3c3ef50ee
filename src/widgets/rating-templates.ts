/*
 * Registers the markup of the star strip and of the feedback form when the module is imported, and
 * exports the function that draws one star. The strip begins with an empty radio group, which
 * `RatingWidget` fills once the request for the earlier rating has succeeded or failed.
 */
import { html, markup, registerTemplates } from "#core";

interface FeedbackTexts {
  lblfeedbackprompt: string;
  /** The prompt with a hint for screen readers. */
  lblAccessibilityfeedbackprompt: string;
  /**
   * Becomes the value of an input, so tags in it would appear as text.
   */
  btnsubmit: string;
  /**
   * Inserted twice: as a plain value in the `aria-label`, and through `markup` in the visible
   * element.
   */
  lblreactionFeedback: string;
}

// `RatingWidget` reads `data-rating-max` to count the stars: 5 gives the indexes 0 to 4, with
// labels ending in 1 to 5.
registerTemplates({
  "tmpl-quorv-rating": ({ ratingTitle }: { ratingTitle: string }) => html`
    <div class="quorv-ratings-wrapper">
      <div class="quorv-ratings-text" role="text" tabindex="-1" aria-label="${ratingTitle}">${ratingTitle}</div>
      <div class="quorv-ratings-icons" data-rating-max="5" role="radiogroup" tabindex="0" aria-label="${ratingTitle}"></div>
    </div>`,

  "tmpl-quorv-feedback": (texts: FeedbackTexts) => html`
    <div class="quorv-feedback-wrapper">
      <div class="quorv-textarea-wrapper">
        <div class="quorv-textarea-container">
          <div class="quorv-accessibility-read quorv-txt-feedback-box-label" id="txtFeedbackBoxLabel"
            aria-hidden="true">${texts.lblAccessibilityfeedbackprompt}</div>
          <textarea class="quorv-feedback-text quorv-direction-text-left" role="textbox" maxlength="500"
            aria-labelledby="txtFeedbackBoxLabel" placeholder="${texts.lblfeedbackprompt}"></textarea>
          <div class="quorv-textarea-size"></div>
        </div>
        <input class="quorv-feedback-submit" type="button" value="${texts.btnsubmit}" disabled="disabled">
      </div>
      <div class="quorv-feedback-reaction" tabindex="0" role="text"
        aria-label="${texts.lblreactionFeedback}">${markup(texts.lblreactionFeedback)}</div>
    </div>`,
});

/** A star. The input gets the focus, and its label the taps. */
export const star = (id: string, group: string, label: string) => html`
  <input type="radio" class="quorv-rating-input" tabindex="-1" name="${group}" id="${id}" aria-label="${label}"
  ><label for="${id}"></label>`;
