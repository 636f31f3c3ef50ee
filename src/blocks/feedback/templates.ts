/*
 * Builds the markup of quick replies and undo bubbles from a layout's options. QuickReplyButtons
 * finds the tapped option by its position, so the buttons must keep the order of the options. It
 * also reads the top-level elements by position, as the row, the left button and the right button.
 */
import { html, markup, type Template } from "#core";
import { type OptionsLayout, readText } from "#processing";
import type { ButtonLayout } from "../buttons/processor";

interface Reply extends ButtonLayout {
  answerTxt?: string;
}

type Replies = OptionsLayout<Reply>;

/** The answers to a question of the bank, in one row that scrolls sideways. */
const quickReplies = ({ options }: Replies) => html`
  <div class="quorv-quick-reply-buttons-container">
    ${options.map(
      ({ action, answerTxt }) =>
        html`<button class="quorv-quick-reply-button" data-action-id="${action}">${markup(readText(answerTxt))}</button>`,
    )}
    <div class="quorv-quick-reply-answers-spacer-last"></div>
    <div class="quorv-quick-reply-answers-spacer-rubber"></div>
  </div>
  <div class="quorv-feedback-scroll-button quorv-left-btn"></div>
  <div class="quorv-feedback-scroll-button quorv-right-btn"></div>`;

/** Undoes an answer. */
const undo = ({ options }: Replies) =>
  html`${options.map(
    ({ action, text }) => html`
    <div class="quorv-feedback-undo-bubble quorv-bubble" data-action-id="${action}">
      <div class="quorv-feedback-undo-icon"></div>
      <div class="quorv-feedback-undo-text">${text}</div>
    </div>`,
  )}`;

/**
 * Each key is "pstory-block-" followed by the templateId of a block, such as
 * "quick-reply-buttons".
 */
export const feedbackTemplates: Record<string, Template> = {
  "pstory-block-quick-reply-buttons": quickReplies,
  "pstory-block-feedback-undo-button": undo,
};
