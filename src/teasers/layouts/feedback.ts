/*
 * Draws a card as a conversation in bubbles: the question, an optional transaction, the place for
 * the chosen answer, and the thanks. The card writes its whole frame itself and does not go
 * through the shared wrappers. The transaction bubble is looked up as a shared part, so a host's
 * template can stand in for it. The answer buttons are not part of the card's markup:
 * `quickReplies` makes them from a block's options, apart from the card.
 */
import { html, markup, when } from "#core";
import type { CardBlock, CardContext } from "../card-context";
import type { TeaserOption } from "../records";
import { slotAttribute, spokenHeader } from "./frame";
import { cardPicture } from "./pictures";
import { sharedPart } from "./shared-parts";

/** A question about a transaction, as a conversation: the block with the answers shows the reply and the thanks. */
export const transactionFeedback = (card: CardContext) => {
  // `icon.url` ends up as a class name here, not as an address, so the picture has to come from a
  // style sheet. The bubble for the chosen answer starts empty, and the text of the thanks is in
  // the markup from the beginning.
  const { title, icon, questionText, thankYouText, insightId } = card;
  return html`
    <div class="quorv-feedback-teaser quorv-teaser-template" id="quorv-teaser-template_${insightId}" pstory-id="quorv-teaser-template_${insightId}">
      <div class="quorv-feedback-teaser-container">
        <div class="quorv-feedback-teaser-title quorv-accessibility-item" role="text" aria-label="${spokenHeader(card)}">${markup(title?.text)}</div>
        <div class="quorv-feedback-teaser-body">
          <div class="quorv-feedback-teaser-content">
            <div class="quorv-feedback-teaser-image-container">
              <div class="quorv-feedback-teaser-image ${icon?.url}"></div>
            </div>
            <div class="quorv-feedback-bubbles-container">
              <div class="quorv-feedback-question quorv-bubble quorv-top-bubble">
                <div class="quorv-feedback-question-text quorv-accessibility-item" role="text">${markup(questionText?.text)}</div>
              </div>
              ${when(card.transactionDisplay, () => transaction(card))}
              <div class="quorv-feedback-chosen-answer-container">
                <div class="quorv-feedback-chosen-answer-bubble">
                  <button class="quorv-feedback-cancel-chosen-answer quorv-accessibility-item" role="button"></button>
                  <div class="quorv-feedback-chosen-answer quorv-accessibility-item" role="text"></div>
                </div>
              </div>
            </div>
          </div>
          <div class="quorv-feedback-answers-wrapper"${slotAttribute(card, "answersButton")}>
            <div class="quorv-feedback-scroll-button-left"></div>
            <div class="quorv-feedback-scroll-button-right"></div>
            <div class="quorv-feedback-thanks-text quorv-bubble quorv-top-bubble" role="text">${markup(thankYouText?.text)}</div>
          </div>
        </div>
      </div>
    </div>`;
};

/**
 * Takes the whole card, not just the block, because `sharedPart` hands the card to whichever
 * template is registered.
 */
export const feedbackTransaction = ({ transactionDisplay: block }: CardContext) => {
  // The empty object keeps the destructuring from throwing when the block or its data is absent;
  // all four values are then undefined.
  const { category, date, amount, description } = block?.transactionData ?? {};
  return html`
    <div class="quorv-feedback-transaction quorv-bubble quorv-bottom-bubble quorv-accessibility-item" role="text">
      <img class="quorv-transaction-icon quorv-asset-loading" data-block-id="${block?.blockId}" src="${cardPicture(block, category as string)}" alt="">
      <div class="quorv-transaction-info">
        <div class="quorv-transaction-date">${markup(date)}</div>
        <div class="quorv-transaction-amount" role="text">${markup(amount)}</div>
        <div class="quorv-transaction-description" role="text">${markup(description)}</div>
      </div>
    </div>`;
};

/**
 * The template is looked up at each drawing, so one that is registered after this module loads
 * still takes effect. Calling `feedbackTransaction` directly would bypass it.
 */
const transaction = sharedPart("feedbackTransaction");

/** The answers that a customer can tap. */
export const quickReplies = ({ options }: CardBlock) => html`
  <div class="quorv-quick-reply-buttons-container">${options?.map(quickReply)}</div>`;

/**
 * `map` calls this directly and also passes the index and the array, so a second parameter here
 * would receive the index.
 */
const quickReply = ({ action, answerTxt }: TeaserOption) => html`
  <button class="quorv-quick-reply-button quorv-accessibility-item" data-action-id="${action}">${markup(answerTxt)}</button>`;
