/*
 * Draws the markup of questions and counters from a layout, which brings texts and numbers, and a
 * version, which sets root classes, icon position and bar shape. QuestionBlock and CounterBlock
 * later find these elements by their classes to label, colour and fill them, so a class renamed
 * here must be renamed there too.
 */
import { html, markup, when } from "#core";
import { type PreparedLayout, versionTemplates } from "#story";
import type { AnswerLayout, CounterLayout, QuestionLayout } from "./processor";
import { type CounterVersion, counterVersions, type QuestionVersion, questionVersions } from "./versions";

export interface ShownQuestion extends QuestionLayout, PreparedLayout {
  /** One mark for each question, shown instead of the page number. Those up to the current one are selected. */
  indicators?: { isSelected: boolean; class?: string }[];
  /**
   * Set together with indicators by QuestionBlock.completeLayout. Without it the page number is
   * written.
   */
  showPagination?: boolean;
}

/**
 * Drawn without a verdict: markAnswers and reveal add the class for right or wrong once the
 * question is answered.
 */
const icon = html`<div class="quorv-answer-icon" role="text"></div>`;

/**
 * QuestionBlock takes the first answer whose data-val is "1" as the right one. A missing val
 * becomes an empty string, so that answer counts as wrong.
 */
const answer = ({ txt, val }: AnswerLayout, { hasIconFirst }: QuestionVersion) => html`
  <div class="quorv-answers-wrapper">
    <button class="quorv-answer" role="text" data-val="${String(val ?? "")}">
      ${when(hasIconFirst, () => html`<div class="quorv-answer-icon-wrapper" role="text">${icon}</div>`)}
      <span class="quorv-answer-text">${markup(txt)}</span>
      ${when(!hasIconFirst, () => icon)}
    </button>
  </div>`;

const mark = ({ isSelected, class: className }: { isSelected: boolean; class?: string }) => html`
  <div class="quorv-trivia-indicator-wrapper">
    <div class="quorv-trivia-indicator ${className}${when(isSelected, () => " quorv-selected")}"></div>
  </div>`;

const question = (layout: ShownQuestion, version: QuestionVersion) => html`
  <div id="quorv-${layout.id}" class="${version.root}">
    <div class="quorv-trivia-question">
      <span class="quorv-question-text" role="text" tabindex="0">${markup(layout.questionText)}</span>
    </div>
    <div class="quorv-answers-container">${layout.answers.map((each) => answer(each, version))}</div>
    <div class="quorv-trivia-page-index" role="text">${when(
      layout.showPagination,
      () => layout.indicators?.map(mark),
      () => html`<span class="quorv-trivia-page">${markup(layout.pageNumber)}</span>`,
    )}</div>
  </div>`;

function bar({ class: className, sumTotal }: CounterLayout, { bar }: CounterVersion) {
  // With sumTotal "5" and sumCounter "3" five pieces are drawn, and CounterBlock fills the first
  // three. A total that is missing or not a number gives no pieces.
  const pieces = Array.from({ length: bar === "in pieces" ? Number(sumTotal) || 0 : 0 }, () => {
    return html`<span class="quorv-answer"><span class="quorv-light-answer"></span></span>`;
  });
  // For the class trivia-correct this gives quorv-trivia-correct-background, the selector by which
  // CounterBlock colours the bar.
  const drawn = html`<div class="quorv-counter-bar quorv-${className}-background">${pieces}</div>`;
  return bar === "in a container" ? html`<div class="quorv-counter-bar-container">${drawn}</div>` : drawn;
}

/**
 * Here iconURL becomes part of a class name, not an address.
 */
const counter = (layout: CounterLayout, version: CounterVersion) => html`
  <div id="quorv-${layout.id}" class="quorv-${version.template}" role="text">
    <div class="quorv-counter-container">
      <div class="quorv-counter-icon quorv-${layout.iconURL}"></div>
      ${bar(layout, version)}
      <div class="quorv-correct-answer quorv-${layout.class}-text">${markup(layout.sumCounter)}</div>
    </div>
  </div>`;

export const quizTemplates = {
  ...versionTemplates(questionVersions, question),
  ...versionTemplates(counterVersions, counter),
};
