import {
  hasOwn,
  isPlainMap,
  type PlainMap,
  putFocus,
  quorvane,
  spokenPosition,
  texts,
  watchAnswer,
} from "#core";
import type { CardBlock } from "../card-context";
import type { TeaserAction, TeaserOption } from "../records";
import { Block } from "./block";

/** The parts of a feedback card that change with the conversation. */
const parts = {
  conversation: ".quorv-feedback-bubbles-container",
  question: ".quorv-feedback-question",
  questionText: ".quorv-feedback-question-text",
  chosenBubble: ".quorv-feedback-chosen-answer-bubble",
  chosenAnswer: ".quorv-feedback-chosen-answer",
  undo: ".quorv-feedback-cancel-chosen-answer",
  answersWrapper: ".quorv-feedback-answers-wrapper",
  answers: ".quorv-quick-reply-buttons-container",
  thanks: ".quorv-feedback-thanks-text",
  scrollLeft: ".quorv-feedback-scroll-button-left",
  scrollRight: ".quorv-feedback-scroll-button-right",
};

type PartName = keyof typeof parts;

/** The action of the insight that undoes an answer. */
const undoAction = "UserUndo";

interface GivenAnswer {
  index: number;
  /** The block that shows it now. */
  block: Buttons;
}

/** The answer to each question, by customer. */
const answersOfCustomers = new WeakMap<object, Map<string, GivenAnswer>>();

/** What the current customer has answered. Lists draw their cards again for each tab, and after each story. */
function givenAnswers() {
  const { customer } = quorvane;
  const answers = answersOfCustomers.get(customer) ?? new Map<string, GivenAnswer>();
  answersOfCustomers.set(customer, answers);
  return answers;
}

/** Answers to a question about a transaction. The tapped one is added to the conversation and can be undone. */
export class Buttons extends Block {
  /** True from an answer until it is undone: in between, no other tap is an answer. */
  private isAnswered = false;
  private nextStep?: number;

  override getHtmlTemplateId(_class: string | undefined, { buttonType }: CardBlock) {
    return buttonType === "quickReply" ? "quickReply" : "buttons";
  }

  /** Times in milliseconds, and a distance in pixels. Classes of hosts return their own. */
  quickReplyConfig() {
    return {
      timeOuts: { showChosenAnswer: 200, showThanksText: 400, hideThanksText: 350, hideChosenAnswer: 250 },
      replyButtonsSlide: { replyButtonsSlideAmount: 30 },
    };
  }

  override afterRender() {
    this.change({ questionText: "ellipsis" });
    const answers = this.answerButtons();
    answers.forEach((answer, index) => {
      answer.ariaLabel = `${answer.textContent}, ${spokenPosition(index, answers.length)}`;
    });
    const given = givenAnswers().get(this.questionKey());
    if (!given) return;
    given.block = this;
    this.addReply(answers[given.index]);
    this.showAnswer();
    this.change({ thanks: "in -out" });
  }

  override bindEvents() {
    this.answerButtons().forEach((answer, index) => {
      answer.addEventListener("click", () => this.reply(answer, index));
    });
    this.part("undo")?.addEventListener("click", () => this.undoReply());
    const answers = this.part("answers");
    const { replyButtonsSlideAmount: distance } = this.quickReplyConfig().replyButtonsSlide;
    this.part("scrollLeft")?.addEventListener("click", () => answers?.scrollBy({ left: -distance }));
    this.part("scrollRight")?.addEventListener("click", () => answers?.scrollBy({ left: distance }));
    if (answers && this.parent.config.widgetType === "teaser-widget-carousel") blockCarousel(answers);
  }

  private answerButtons() {
    return [...(this.el?.querySelectorAll<HTMLElement>(".quorv-quick-reply-button") ?? [])];
  }

  private part(name: PartName) {
    return this.el?.closest(".quorv-feedback-teaser")?.querySelector<HTMLElement>(parts[name]);
  }

  /** Adds classes to parts, given without "quorv-". A minus before a class removes it. */
  private change(changes: Partial<Record<PartName, string>>) {
    for (const [name, words] of Object.entries(changes)) {
      const classes = this.part(name as PartName)?.classList;
      for (const word of words.split(" ")) {
        if (word.startsWith("-")) classes?.remove(`quorv${word}`);
        else classes?.add(`quorv-${word}`);
      }
    }
  }

  /** If the server has changed anything in a question, it is a new one. */
  private questionKey() {
    const { id, insightId, teaserBlocks } = this.parent.config.insight ?? {};
    return JSON.stringify([id, insightId, teaserBlocks]);
  }

  /** Each step replaces the one that is still to come: a quick customer answers again before the question is back. */
  private continueAfter(delay: number, step: () => void) {
    clearTimeout(this.nextStep);
    this.nextStep = window.setTimeout(step, delay);
  }

  private reply(answer: HTMLElement, index: number) {
    if (this.isAnswered) return;
    const { showChosenAnswer, showThanksText } = this.quickReplyConfig().timeOuts;
    this.addReply(answer);
    const given: GivenAnswer = { index, block: this };
    const answers = givenAnswers();
    const question = this.questionKey();
    answers.set(question, given);
    this.sendAction(answer.dataset.actionId, this.layoutInstructions.options?.[index], () => {
      // The customer may have undone it, and given another answer.
      if (answers.get(question) !== given) return;
      answers.delete(question);
      given.block.askAgain();
    });
    this.continueAfter(showChosenAnswer, () => {
      this.showAnswer();
      this.continueAfter(showThanksText, () => {
        this.change({ thanks: "in -out" });
        const thanks = this.part("thanks");
        if (thanks) putFocus(thanks);
      });
    });
  }

  private addReply(answer?: HTMLElement) {
    this.isAnswered = true;
    const conversation = this.part("conversation");
    // The card keeps its height while the answer replaces the question.
    if (conversation) conversation.style.minHeight = `${conversation.offsetHeight}px`;
    const chosen = this.part("chosenAnswer");
    if (chosen) chosen.textContent = answer?.textContent ?? "";
    this.change({ conversation: "replied", answersWrapper: "replied", chosenBubble: "show -hide" });
  }

  private showAnswer() {
    this.change({
      questionText: "hide",
      answers: "hide -show",
      thanks: "show",
      chosenBubble: "in -out",
    });
    const answer = `${texts.getText("accessibilitySubmittedAnswer")} ${this.part("chosenBubble")?.textContent?.trim()}`;
    this.part("undo")?.setAttribute("aria-label", `${answer}, ${texts.getText("accessibilityUndo")}`);
    const thanks = this.part("thanks");
    thanks?.setAttribute("aria-label", `${texts.getText("accessibilitySelected")}, ${thanks.textContent}`);
  }

  private undoReply() {
    if (!this.isAnswered) return;
    givenAnswers().delete(this.questionKey());
    this.sendAction(undoAction);
    this.askAgain(() => {
      const question = this.part("question");
      if (question) putFocus(question);
    });
  }

  /** After a refused answer, the focus stays where the customer is by then. */
  private askAgain(moveFocus?: () => void) {
    this.isAnswered = false;
    const { hideThanksText, hideChosenAnswer } = this.quickReplyConfig().timeOuts;
    const pressed = "feedback-cancel-button-focus";
    this.change({ undo: pressed, chosenBubble: pressed, thanks: "out -in" });
    this.continueAfter(hideThanksText, () => {
      this.change({ questionText: "-hide", undo: `-${pressed}`, chosenBubble: `out -in -${pressed}` });
      this.change({ answers: "show -hide", thanks: "-show" });
      this.continueAfter(hideChosenAnswer, () => {
        this.change({ chosenBubble: "hide -show", conversation: "-replied", answersWrapper: "-replied" });
        this.part("undo")?.removeAttribute("aria-label");
        this.part("thanks")?.removeAttribute("aria-label");
        moveFocus?.();
      });
    });
  }

  /** Sends the action of an answer to the host. An answer without an action only shows the thanks. */
  private sendAction(actionId?: string, answer?: TeaserOption, onRefusal?: () => void) {
    const action = this.parent.actionsMap.find((each) => String(each.actionId) === actionId);
    if (!action) return;
    const completed = answer ? (fillValues(action, answer) as TeaserAction) : action;
    watchAnswer(completed.payload?.apiBody, this.questionKey(), onRefusal);
    this.parent.notifyEvent("actionEvent", { actionId: completed, context: answer ?? {} });
  }
}

/** A copy of an action in which every `value` that names a field of the answer is replaced by that field. */
function fillValues(part: unknown, answer: TeaserOption): unknown {
  if (Array.isArray(part)) return part.map((entry) => fillValues(entry, answer));
  if (!isPlainMap(part)) return part;
  const filled: PlainMap = {};
  for (const [key, value] of Object.entries(part)) {
    const isField = key === "value" && typeof value === "string" && hasOwn(answer, value);
    filled[key] = isField ? answer[value] : fillValues(value, answer);
  }
  return filled;
}

/** While the customer swipes the answers, the carousel around them must not move. */
function blockCarousel(answers: HTMLElement) {
  const block = (isBlocked: boolean) => () =>
    document
      .querySelector("#quorvane-teaser-widget-carousel")
      ?.classList.toggle("quorv-carousel-disable", isBlocked);
  answers.addEventListener("touchstart", block(true));
  answers.addEventListener("touchend", block(false));
  answers.addEventListener("touchcancel", block(false));
}
