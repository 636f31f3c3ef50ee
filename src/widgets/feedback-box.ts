import {
  animationTime,
  append,
  bringIntoView,
  fill,
  isOnPhone,
  logger,
  markup,
  markupTemplate,
  prepareAlert,
  quorvane,
  scrollSmoothly,
  settings,
  type TextId,
  texts,
  unlessAborted,
} from "#core";
import { bindThanksKeys } from "./rating-keys";

/** Blocks are pinned again after this time, in milliseconds, when the keyboard of the phone has closed. */
const pinningDelay = 800;
/** Duration of the animation of the thanks, in milliseconds. */
const thanksDuration = 400;

/** The question for a rating, also with a hint for screen readers. */
function getPrompt(rating: number) {
  const lblfeedbackprompt = texts.getText(`lblfeedbackprompt${rating}` as TextId);
  const hint = texts.getText(isOnPhone() ? "lblfeedbackdoubleclick" : "lblfeedbackpressclick");
  return { lblfeedbackprompt, lblAccessibilityfeedbackprompt: `${lblfeedbackprompt} ${hint}` };
}

/** The text field in which a customer explains the rating, and the thanks for it. */
export class FeedbackBox {
  /** False after the thanks, until the next rating. */
  private isOpen = true;
  private readonly box: HTMLElement;
  private readonly form: HTMLElement;
  private readonly text: HTMLTextAreaElement;
  /** A hidden copy of the text, which gives the field its height. */
  private readonly hiddenCopy: HTMLElement;
  private readonly submit: HTMLButtonElement;
  /** The message below the field: thanks, or an error. */
  private readonly reaction: HTMLElement;
  private thanksAnimation?: Animation;
  private pinningTimer?: number;

  /** `frame` is the frame of the story, or the page with the score of a quiz. */
  constructor(
    private readonly frame: HTMLElement,
    private readonly insightId: string | undefined,
    rating: number,
    private readonly signal: AbortSignal,
  ) {
    const content = markupTemplate("tmpl-quorv-feedback")({
      ...getPrompt(rating),
      btnsubmit: texts.getText("btnsubmit"),
      lblreactionFeedback: texts.getText("lblreactionFeedback"),
    });
    this.box = append(frame, content) as HTMLElement;
    const find = <Found extends Element>(selector: string) => this.box.querySelector(selector) as Found;
    this.form = find(".quorv-textarea-wrapper");
    this.text = find(".quorv-feedback-text");
    this.hiddenCopy = find(".quorv-textarea-size");
    this.submit = find(".quorv-feedback-submit");
    this.reaction = find(".quorv-feedback-reaction");
    this.reaction.classList.add("quorv-hide");
    bindThanksKeys(this.reaction);
    this.bindEvents();
    this.focusText();
  }

  /** The element that scrolls. */
  private get story() {
    return this.frame.closest(".pstory-frame") ?? this.frame;
  }

  private bindEvents() {
    this.text.addEventListener("focus", () => {
      this.setWriting(true);
      this.allowPinning(false);
      this.scrollToEnd();
    });
    this.text.addEventListener("click", () => this.scrollToEnd());
    this.text.addEventListener("input", () => {
      this.fitText();
      this.story.scrollTop = this.story.scrollHeight;
    });
    this.text.addEventListener("blur", () => {
      if (!this.text.value) this.setWriting(false);
      this.pinningTimer = window.setTimeout(() => this.allowPinning(true), pinningDelay);
    });
    this.submit.addEventListener("click", () => this.send());
    this.submit.addEventListener("keyup", ({ key }) => {
      if (key === "ArrowLeft") this.focus();
    });
  }

  private fitText() {
    this.submit.disabled = !this.text.value;
    this.hiddenCopy.textContent = `${this.text.value}\n`;
  }

  private setWriting(isWriting: boolean) {
    this.submit.classList.toggle("quorv-hide", !isWriting);
    this.text.classList.toggle("quorv-direction-text", isWriting);
    this.text.classList.toggle("quorv-direction-text-center", !isWriting);
  }

  /** While the customer writes, no block is pinned: it could cover the text on a small screen. */
  private allowPinning(isAllowed: boolean) {
    window.clearTimeout(this.pinningTimer);
    settings.setConfig({ enableCollapse: isAllowed });
  }

  /** With the keyboard open, the widget itself may scroll too. */
  private scrollToEnd() {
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

  /** Shows the question for a new rating, unless the customer has already written something. */
  showPrompt(rating: number) {
    if (this.isOpen) this.reaction.classList.add("quorv-hide");
    else this.reopen("");
    if (this.text.value) return;
    const { lblfeedbackprompt, lblAccessibilityfeedbackprompt } = getPrompt(rating);
    this.text.placeholder = lblfeedbackprompt;
    const label = this.form.querySelector("#txtFeedbackBoxLabel");
    if (label) label.textContent = lblAccessibilityfeedbackprompt;
    this.focusText();
  }

  /** Shows that the server did not accept the text or rating. */
  showFailure() {
    if (!this.isOpen) return;
    this.showReaction("inboxTechnicalIssues", "alert");
    if (this.box.contains(document.activeElement)) bringIntoView(this.reaction);
  }

  /**
   * Called when the server did not accept the rating. Closes the box, unless the customer has already written
   * something.
   */
  undoRating() {
    if (this.text.value) {
      this.showFailure();
      return;
    }
    this.isOpen = false;
    this.form.classList.add("quorv-hide");
    this.showReaction("inboxTechnicalIssues", "alert");
  }

  close() {
    this.allowPinning(true);
  }

  private send() {
    if (!this.isOpen) return;
    const feedback = this.text.value;
    // Some apps never send a reply, so the thanks are shown at once. A failure removes them.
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
        prepareAlert("feedbackNotSent"),
      ),
    );
  }

  private showThanks() {
    const { form, reaction } = this;
    this.isOpen = false;
    this.showReaction("lblreactionFeedback", "text");
    reaction.focus({ preventScroll: true });
    this.thanksAnimation = form.animate([{}, { marginBlockStart: `-${form.offsetHeight}px` }], {
      duration: animationTime(thanksDuration),
      easing: "ease",
    });
    this.thanksAnimation.onfinish = () => form.classList.add("quorv-hide");
  }

  private showReaction(textId: TextId, role: "text" | "alert") {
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

  /** Restores a text that the server did not accept, before the text that was written since. */
  private restoreText(rejectedText: string) {
    const hadThanks = document.activeElement === this.reaction;
    const newerText = this.isOpen ? this.text.value : "";
    this.reopen([rejectedText, newerText].filter(Boolean).join("\n"));
    if (hadThanks) this.focus();
    this.showFailure();
  }
}
