import {
  alertFeedbackNotSent,
  animationTime,
  append,
  bringIntoView,
  fill,
  isOnPhone,
  logger,
  markup,
  markupTemplate,
  quorvane,
  scrollSmoothly,
  settings,
  type TextId,
  texts,
  unlessAborted,
} from "#core";
import { moveFromThanks } from "./rating-keys";

/** How long the screen keyboard needs to go away, in milliseconds. Until then no block is pinned. */
const keyboardTime = 800;
/** How long the thanks take to move up to where the text was, in milliseconds. */
const thanksTime = 400;

/** The question that fits a rating, alone and with a hint for screen readers on how to begin. */
function askAbout(rating: number) {
  const lblfeedbackprompt = texts.getText(`lblfeedbackprompt${rating}` as TextId);
  const hint = texts.getText(isOnPhone() ? "lblfeedbackdoubleclick" : "lblfeedbackpressclick");
  return { lblfeedbackprompt, lblAccessibilityfeedbackprompt: `${lblfeedbackprompt} ${hint}` };
}

/** Asks in words what the customer thinks of an insight, and says thanks for the answer. */
export class FeedbackBox {
  /** After the thanks the box is closed until the next rating. */
  private isOpen = true;
  private readonly box: HTMLElement;
  private readonly form: HTMLElement;
  private readonly text: HTMLTextAreaElement;
  /** An unseen copy of the text, which gives the field its height. */
  private readonly copy: HTMLElement;
  private readonly submit: HTMLButtonElement;
  /** Says below the text what became of it. */
  private readonly reaction: HTMLElement;
  private thanksAnimation?: Animation;
  private pinningTimer?: number;

  /** The box is at the end of the story's frame, or of the page with the score of a quiz. */
  constructor(
    private readonly frame: HTMLElement,
    private readonly insightId: string | undefined,
    rating: number,
    private readonly signal: AbortSignal,
  ) {
    const content = markupTemplate("tmpl-quorv-feedback")({
      ...askAbout(rating),
      btnsubmit: texts.getText("btnsubmit"),
      lblreactionFeedback: texts.getText("lblreactionFeedback"),
    });
    this.box = append(frame, content) as HTMLElement;
    const find = <Found extends Element>(selector: string) => this.box.querySelector(selector) as Found;
    this.form = find(".quorv-textarea-wrapper");
    this.text = find(".quorv-feedback-text");
    this.copy = find(".quorv-textarea-size");
    this.submit = find(".quorv-feedback-submit");
    this.reaction = find(".quorv-feedback-reaction");
    this.reaction.classList.add("quorv-hide");
    moveFromThanks(this.reaction);
    this.bindEvents();
    this.focusText();
  }

  /** What scrolls. */
  private get story() {
    return this.frame.closest(".pstory-frame") ?? this.frame;
  }

  private bindEvents() {
    this.text.addEventListener("focus", () => {
      this.setWriting(true);
      this.allowPinning(false);
      this.showWhole();
    });
    this.text.addEventListener("click", () => this.showWhole());
    this.text.addEventListener("input", () => {
      this.fitText();
      this.story.scrollTop = this.story.scrollHeight;
    });
    this.text.addEventListener("blur", () => {
      if (!this.text.value) this.setWriting(false);
      this.pinningTimer = window.setTimeout(() => this.allowPinning(true), keyboardTime);
    });
    this.submit.addEventListener("click", () => this.send());
    this.submit.addEventListener("keyup", ({ key }) => {
      if (key === "ArrowLeft") this.focus();
    });
  }

  private fitText() {
    this.submit.disabled = !this.text.value;
    this.copy.textContent = `${this.text.value}\n`;
  }

  private setWriting(isWriting: boolean) {
    this.submit.classList.toggle("quorv-hide", !isWriting);
    this.text.classList.toggle("quorv-direction-text", isWriting);
    this.text.classList.toggle("quorv-direction-text-center", !isWriting);
  }

  /** Pinned blocks would cover the text on a small screen. */
  private allowPinning(isAllowed: boolean) {
    window.clearTimeout(this.pinningTimer);
    settings.setConfig({ enableCollapse: isAllowed });
  }

  /** With the screen keyboard open the widget itself may scroll too. */
  private showWhole() {
    const widget = this.frame.closest("#quorvane-story-widget");
    if (widget) scrollSmoothly(widget, widget.scrollHeight);
  }

  focus() {
    this.text.focus();
  }

  private focusText() {
    this.text.focus({ preventScroll: true });
    scrollSmoothly(this.story, this.box.offsetTop);
  }

  /** Another rating asks another question, unless the customer has begun to answer. */
  ask(rating: number) {
    if (this.isOpen) this.reaction.classList.add("quorv-hide");
    else this.reopen("");
    if (this.text.value) return;
    const { lblfeedbackprompt, lblAccessibilityfeedbackprompt } = askAbout(rating);
    this.text.placeholder = lblfeedbackprompt;
    const label = this.form.querySelector("#txtFeedbackBoxLabel");
    if (label) label.textContent = lblAccessibilityfeedbackprompt;
    this.focusText();
  }

  /** Says that the server did not take what the customer has just given. */
  showFailure() {
    if (!this.isOpen) return;
    this.react("inboxTechnicalIssues", "alert");
    if (this.box.contains(document.activeElement)) bringIntoView(this.reaction);
  }

  /** The server did not take the rating that the box asks about: it closes, unless a text is begun. */
  undoRating() {
    if (this.text.value) {
      this.showFailure();
      return;
    }
    this.isOpen = false;
    this.form.classList.add("quorv-hide");
    this.react("inboxTechnicalIssues", "alert");
  }

  close() {
    this.allowPinning(true);
  }

  private send() {
    if (!this.isOpen) return;
    const feedback = this.text.value;
    // An app need not answer, so the thanks don't wait; a failure takes them back.
    this.showThanks();
    quorvane.updateInsightFeedback(
      { id: this.insightId, feedback },
      () => logger.debug("feedback succes"),
      unlessAborted(
        this.signal,
        () => {
          logger.debug("feedback error");
          this.restoreText(feedback);
        },
        alertFeedbackNotSent,
      ),
    );
  }

  private showThanks() {
    const { form, reaction } = this;
    this.isOpen = false;
    this.react("lblreactionFeedback", "text");
    reaction.focus({ preventScroll: true });
    this.thanksAnimation = form.animate([{}, { marginBlockStart: `-${form.offsetHeight}px` }], {
      duration: animationTime(thanksTime),
      easing: "ease",
    });
    this.thanksAnimation.onfinish = () => form.classList.add("quorv-hide");
  }

  private react(textId: TextId, role: "text" | "alert") {
    const text = texts.getText(textId);
    fill(this.reaction, markup(text));
    this.reaction.ariaLabel = text;
    this.reaction.setAttribute("role", role);
    this.reaction.classList.remove("quorv-hide");
  }

  private reopen(text: string) {
    this.thanksAnimation?.cancel();
    this.isOpen = true;
    this.reaction.classList.add("quorv-hide");
    this.form.classList.remove("quorv-hide");
    this.text.value = text;
    this.fitText();
  }

  /** Puts back a text that the server did not accept, before what the customer has written since. */
  private restoreText(lost: string) {
    const hadThanks = document.activeElement === this.reaction;
    const later = this.isOpen ? this.text.value : "";
    this.reopen([lost, later].filter(Boolean).join("\n"));
    if (hadThanks) this.focus();
    this.showFailure();
  }
}
