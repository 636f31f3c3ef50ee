import { onPress } from "#core";
import { ChatButtons } from "./chat-buttons";

/** The delays before the chat scrolls down and before the bubble fades in, in milliseconds. */
const scrollDelay = 100;
const entranceDelay = 1000;

/** A bubble below the customer's answer that undoes it, once. */
export class FeedbackUndoButton extends ChatButtons {
  protected override get templateId() {
    return "feedback-undo-button";
  }

  override afterRender(_el: HTMLElement) {
    const bubbles = this.roots;
    const last = bubbles[bubbles.length - 1];
    setTimeout(() => {
      if (this.chat && last) this.scrollToEl(this.chat, last);
    }, scrollDelay);
    setTimeout(() => {
      for (const bubble of bubbles) bubble.classList.add("quorv-feedback-undo-bubble-in");
    }, entranceDelay);
  }

  override bindEvents() {
    for (const bubble of this.roots) {
      bubble.setAttribute("role", "button");
      bubble.tabIndex = 0;
      onPress(bubble, () => this.undo(bubble));
    }
  }

  private undo(bubble: HTMLElement) {
    if (bubble.ariaDisabled) return;
    bubble.ariaDisabled = "true";
    this.startAction(bubble.dataset.actionId, this.layoutInstructions.options[0]);
    bubble.classList.remove("quorv-feedback-undo-bubble-in");
    bubble.classList.add("quorv-feedback-undo-disabled");
  }
}
