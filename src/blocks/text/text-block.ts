/*
 * Draws texts and adjusts them after rendering: dates get spoken words, and inside a feedback
 * container the frame becomes a chat bubble. The layout's class decides both the template and
 * whether the text is announced as a heading.
 */
import { hostTheme, isOnDesktop, parseEmoji, putFocus, texts } from "#core";
import { Block } from "#story";
import { addSpokenDates, anyDate } from "./spoken-dates";
import type { ShownText } from "./text-templates";

/** A paragraph, a heading or a note. */
export class TextBlock extends Block<ShownText> {
  override getHtmlTemplateId(className: string) {
    return className === "note" || className === "quorv-note" ? "txt-note" : "txt";
  }

  protected override completeLayout({ class: className, text }: ShownText) {
    return {
      text: parseEmoji(text),
      useExternalHeaderColor: Boolean(hostTheme().headerColor),
      needAccessibility: className === "quorv-H4" || className === "quorv-H5",
    };
  }

  override afterRender(el: HTMLElement) {
    const content = this.frameEl?.querySelector<HTMLElement>(".pstory-block-content");
    if (!content) return;
    if (isOnDesktop()) content.tabIndex = -1;
    // The pattern has no global flag. With one, test() would remember where it stopped and could
    // miss the date of the next text.
    if (anyDate.test(this.layoutInstructions.text)) addSpokenDates(content);
    const chat = el.closest<HTMLElement>(".pstory-container.quorv-feedback");
    if (chat) this.joinChat(chat);
  }

  /** In a feedback story texts are bubbles of a chat: new ones scroll into view, the customer's answer is read out. */
  private joinChat(chat: HTMLElement) {
    const bubble = this.frameEl;
    if (!bubble) return;
    bubble.classList.add("quorv-feedback-text-bubble-in");
    if (!bubble.classList.contains("topAnswer")) {
      // A bubble that isn't an answer scrolls after 100 ms and leaves the focus alone; an answer
      // returns no further down than its label and focus.
      setTimeout(() => this.scrollToEl(chat, bubble, 300), 100);
      return;
    }
    const label = bubble.firstElementChild;
    label?.setAttribute("role", "text");
    label?.setAttribute(
      "aria-label",
      `${texts.getText("accessibilitySubmittedAnswer")} ${bubble.textContent?.trim()}`,
    );
    // The label is set before the focus moves, so it is already there when the bubble is
    // announced.
    putFocus(bubble);
  }
}
