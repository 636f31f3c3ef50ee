import { after, browserDetector, displayedText, mergeLayers, settings, texts } from "#core";
import { Block, quizClasses } from "#story";
import { arrangeDialogs, moveFocusTo, slideToNext } from "./dialog-row";
import type { ShownQuestion } from "./templates";
import type { QuestionVersion } from "./versions";

const defaultConfig = {
  /** In milliseconds after an answer: the customer has time to read the right one. The focus follows the next question. */
  timeOuts: { displayCorrectAnswer: 500, displayNextTrivia: 2000, moveFocusToQuestions: 350 },
  /** The types of reports */
  eventKeys: { triviaCorrectAnswer: "TriviaCorrectAnswer", triviaWrongAnswer: "TriviaWrongAnswer" },
};

/** A question with its answers. One tap answers it. Then the right answer is shown, and the quiz moves on. */
export class QuestionBlock extends Block<ShownQuestion, QuestionVersion> {
  private isAnswered = false;

  // Versions of hosts return their own settings, or only some of them.

  getTriviaConfigs(): { showPaginationAsIndicators?: boolean } {
    return { showPaginationAsIndicators: this.version.hasMarks };
  }

  triviaConfig(): object {
    return mergeLayers(null, defaultConfig);
  }

  protected override completeLayout({
    totalNumberOfQuestions: total,
    questionNumber: number,
  }: ShownQuestion) {
    const { showPaginationAsIndicators } = this.getTriviaConfigs();
    const hasMarks = settings.readOr("showPaginationAsIndicators", Boolean(showPaginationAsIndicators));
    if (!hasMarks || total === undefined || number === undefined) return {};
    const indicators = Array.from({ length: Number(total) }, (_, i) => ({ isSelected: i < Number(number) }));
    return { indicators, showPagination: true };
  }

  override afterRender(el: HTMLElement) {
    super.afterRender(el);
    const row = el.closest(".pstory-dialog-frame")?.parentElement;
    row?.classList.add(quizClasses.row);
    if (row) arrangeDialogs(row);
    // The first question is shown at once; later ones slide in.
    after(0, this.signal, () => row?.classList.add(`${quizClasses.row}-animated`));
    const words = ".quorv-trivia-container .quorv-answer-text";
    this.addThemeClass("brandColor", words);
    this.addThemeClass("brandColor", words, "answer");
    this.labelAnswers();
    this.labelPage();
  }

  private get answers() {
    return this.find(".quorv-answer");
  }

  protected override get arrowStops() {
    return [...this.find(".quorv-question-text"), ...this.answers];
  }

  private labelAnswers() {
    const { deviceType, browser } = browserDetector.getBrowserData();
    // On phones with Chrome the screen reader itself explains how to choose.
    const isExplained = deviceType === "quorv-mobile" && browser === "Chrome";
    const hint = isExplained ? "" : ` , ${texts.getText("accessibilityTriviaAnswerDoubleTab")}`;
    const [word, of] = [texts.getText("accessibilityAnswer"), texts.getText("lblOf")];
    this.answers.forEach((answer, index, { length }) => {
      answer.ariaLabel = `${answer.textContent?.trim()}, ${word} ${index + 1} ${of} ${length}${hint}`;
    });
  }

  private labelPage() {
    const [page] = this.find(".quorv-trivia-page-index");
    const [number, count] = displayedText(this.layoutInstructions.pageNumber ?? "").split("/");
    if (!page || !count) return;
    page.ariaLabel = `${texts.getText("accessibilityPage")} ${number} ${texts.getText("lblOf")} ${count}`;
  }

  override bindEvents() {
    super.bindEvents();
    this.answers.forEach((answer, index) => {
      answer.addEventListener("click", () => this.answer(answer, index));
    });
  }

  private answer(chosen: HTMLElement, index: number) {
    const dialog = chosen.closest<HTMLElement>(".pstory-dialog-frame");
    if (this.isAnswered || !dialog) return;
    this.isAnswered = true;
    const { answers } = this;
    const right = answers.find(({ dataset }) => dataset.val === "1");
    const { timeOuts, eventKeys } = mergeLayers<typeof defaultConfig>(
      null,
      defaultConfig,
      this.triviaConfig(),
    );
    const type = chosen === right ? eventKeys.triviaCorrectAnswer : eventKeys.triviaWrongAnswer;
    const { id } = this.layoutInstructions;
    // If the story is closed before it continues, the answer is still reported.
    const reportNow = () => this.notifyReportEvent({ type, value: id });
    this.signal.addEventListener("abort", reportNow);

    markAnswers(answers, chosen, right);
    if (chosen !== right) after(timeOuts.displayCorrectAnswer, this.signal, () => reveal(chosen, right));
    after(timeOuts.displayNextTrivia, this.signal, () => {
      this.signal.removeEventListener("abort", reportNow);
      this.choose(this.layoutInstructions.answers[index], id, type);
      const next = slideToNext(dialog);
      if (next) after(timeOuts.moveFocusToQuestions, this.signal, () => moveFocusTo(next));
    });
  }
}

const iconOf = (answer?: HTMLElement) => answer?.querySelector(".quorv-answer-icon")?.classList;

function markAnswers(answers: HTMLElement[], chosen: HTMLElement, right?: HTMLElement) {
  for (const answer of answers) {
    answer.classList.add("disabled");
    if (answer !== right)
      answer.querySelector(".quorv-answer-text")?.classList.add("quorv-answer-text-incorrect");
  }
  const isRight = chosen === right;
  iconOf(chosen)?.add(isRight ? "quorv-answer-correct" : "quorv-answer-incorrect");
  chosen.classList.add("quorv-selected");
  const verdict = texts.getText(isRight ? "accessibilityCorrect" : "accessibilityInCorrect");
  chosen.ariaLabel = `${texts.getText("accessibilitySelected")}. ${verdict}`;
  // Screen readers read the new text when the focus returns.
  chosen.blur();
  chosen.focus({ preventScroll: true });
}

/** Shows the right answer after a wrong one. */
function reveal(wrong: HTMLElement, right?: HTMLElement) {
  iconOf(right)?.add("quorv-answer-correct");
  iconOf(wrong)?.add("quorv-answer-transparent-icon");
  wrong.ariaDisabled = "true";
}
