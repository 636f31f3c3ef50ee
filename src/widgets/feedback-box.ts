import {
  append,
  browserDetector,
  logger,
  markupTemplate,
  motionTime,
  quorvane,
  scrollSmoothly,
  settings,
  texts,
} from "#core";
import { moveFromThanks } from "./rating-keys";

/** How long the screen keyboard needs to go away, in milliseconds. Until then no block is pinned. */
const keyboardTime = 800;
/** How long the thanks take to reach the place of the text, in milliseconds. */
const thanksTime = 400;

/** The question that fits a rating, alone and with a hint for screen readers on how to begin. */
function askAbout(rating: number) {
  const isOnPhone = browserDetector.getBrowserData().deviceType === "quorv-mobile";
  const lblfeedbackprompt = texts.getText(`lblfeedbackprompt${rating}`);
  const hint = texts.getText(isOnPhone ? "lblfeedbackdoubleclick" : "lblfeedbackpressclick");
  return { lblfeedbackprompt, lblAccessibilityfeedbackprompt: lblfeedbackprompt + hint };
}

/** Asks in words what the customer thinks of an insight, and says thanks for the answer. */
export class FeedbackBox {
  /** After the thanks the next rating opens a new box. */
  isOpen = true;
  private readonly form: HTMLElement;
  private readonly text: HTMLTextAreaElement;
  private readonly submit: HTMLButtonElement;
  private readonly thanks: HTMLElement;
  private pinningTimer?: number;

  /** The box stands at the end of the story's frame, which scrolls. */
  constructor(
    private readonly frame: HTMLElement,
    private readonly insightId: string | undefined,
    rating: number,
  ) {
    frame.querySelector(".quorv-feedback-wrapper")?.remove();
    const box = append(
      frame,
      markupTemplate("tmpl-quorv-feedback")({
        ...askAbout(rating),
        btnsubmit: texts.getText("btnsubmit"),
        lblreactionFeedback: texts.getText("lblreactionFeedback"),
      }),
    );
    const find = <Found extends Element>(name: string) => box?.querySelector(`.quorv-${name}`) as Found;
    this.form = find("textarea-wrapper");
    this.text = find("feedback-text");
    this.submit = find("feedback-submit");
    this.thanks = find("feedback-reaction");
    this.thanks.classList.add("quorv-hide");
    moveFromThanks(this.thanks);
    this.bindEvents(find("textarea-size"));
    this.text.focus({ preventScroll: true });
    if (box) scrollSmoothly(frame, box.offsetTop);
  }

  private bindEvents(copy: HTMLElement) {
    this.text.addEventListener("focus", () => {
      this.dress(true);
      this.allowPinning(false);
      this.showWhole();
    });
    this.text.addEventListener("click", () => this.showWhole());
    this.text.addEventListener("input", () => {
      this.submit.disabled = !this.text.value;
      copy.textContent = `${this.text.value}\n`;
      this.frame.scrollTop = this.frame.scrollHeight;
    });
    this.text.addEventListener("blur", () => {
      if (!this.text.value) this.dress(false);
      this.pinningTimer = window.setTimeout(() => this.allowPinning(true), keyboardTime);
    });
    this.submit.addEventListener("click", () => this.send());
    this.submit.addEventListener("keyup", ({ key }) => {
      if (key === "ArrowLeft") this.focus();
    });
  }

  private dress(isWriting: boolean) {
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

  /** Another rating asks another question, unless the customer has begun to answer. */
  ask(rating: number) {
    if (this.text.value) return;
    const { lblfeedbackprompt, lblAccessibilityfeedbackprompt } = askAbout(rating);
    this.text.placeholder = lblfeedbackprompt;
    const label = this.form.querySelector("#txtFeedbackBoxLabel");
    if (label) label.textContent = lblAccessibilityfeedbackprompt;
    this.focus();
  }

  close() {
    this.allowPinning(true);
  }

  private send() {
    if (!this.isOpen) return;
    const request = { id: this.insightId, feedback: this.text.value };
    // An app need not answer, so the thanks don't wait; a failure takes them back.
    const takeBackThanks = this.showThanks();
    quorvane.updateInsightFeedback(
      request,
      () => logger.debug("feedback succes"),
      () => {
        logger.debug("feedback error");
        takeBackThanks();
      },
    );
  }

  private showThanks() {
    const { form, thanks } = this;
    this.isOpen = false;
    thanks.classList.remove("quorv-hide");
    thanks.focus({ preventScroll: true });
    const motion = form.animate([{}, { marginBlockStart: `-${form.offsetHeight}px` }], {
      duration: motionTime(thanksTime),
      easing: "ease",
    });
    motion.onfinish = () => form.classList.add("quorv-hide");
    return () => {
      motion.cancel();
      this.isOpen = true;
      form.classList.remove("quorv-hide");
      if (document.activeElement === thanks) this.focus();
      thanks.classList.add("quorv-hide");
    };
  }
}
