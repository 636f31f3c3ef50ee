import { spokenPosition } from "#core";
import { ChatButtons } from "./chat-buttons";

/** How long the question is shown alone before its answers slide in, in milliseconds. */
const entranceDelay = 750;

/** How far a tap on a scroll button moves the answers, in pixels. */
const scrollStep = 100;

/** The answers to a question, in a row at the bottom of the chat. After a tap on one the row is removed. */
export class QuickReplyButtons extends ChatButtons {
  protected override get templateId() {
    return "quick-reply-buttons";
  }

  private get row() {
    return this.roots[0];
  }

  private get answers() {
    return [...(this.row?.querySelectorAll<HTMLElement>(".quorv-quick-reply-button") ?? [])];
  }

  override afterRender(el: HTMLElement) {
    const { row, answers } = this;
    if (!row) return;
    el.closest(".pstory-dialog-frame")?.classList.add("quorv-stick-to-bottom");
    const [, ...scrollButtons] = this.roots;
    const fits = row.scrollWidth <= row.clientWidth;
    for (const spacer of row.querySelectorAll("div")) spacer.classList.toggle("quorv-show", !fits);
    for (const button of scrollButtons) button.classList.toggle("quorv-hide", fits);
    answers.forEach((answer, i) => {
      answer.ariaLabel = `${answer.textContent}, ${spokenPosition(i, answers.length)}`;
    });
    setTimeout(() => {
      row.classList.add("quorv-first-in");
      this.chat?.scrollTo({ top: this.chat.scrollHeight });
    }, entranceDelay);
  }

  override bindEvents() {
    this.answers.forEach((answer, i) => {
      answer.addEventListener("click", () => this.reply(i));
    });
    const [, left, right] = this.roots;
    left?.addEventListener("click", () => this.row?.scrollBy({ left: -scrollStep }));
    right?.addEventListener("click", () => this.row?.scrollBy({ left: scrollStep }));
    this.chat?.addEventListener("scroll", () => this.slideAside(), { signal: this.signal });
  }

  private reply(index: number) {
    const { row } = this;
    row?.classList.remove("quorv-first-in");
    row?.classList.add("quorv-out");
    // The row, and the buttons that scroll it
    for (const part of this.roots) part.classList.add("quorv-hide");
    const dialog = row?.closest(".pstory-dialog-frame");
    // Until now a host's style sheet may have stretched them over the whole chat.
    for (const other of dialog?.parentElement?.children ?? []) {
      if (other !== dialog) other.classList.add("quorv-clear-space");
    }
    const option = this.layoutInstructions.options[index];
    this.startAction(option?.action, option);
  }

  /** When the customer scrolls back to read, the row slides down out of view. */
  private slideAside() {
    const { row, chat } = this;
    const dialog = row?.closest<HTMLElement>(".pstory-dialog-frame");
    if (!chat || !dialog || !row?.offsetHeight) return;
    const distance = chat.scrollHeight - chat.clientHeight - chat.scrollTop;
    dialog.style.transform = `translateY(${Math.min(100, (distance / row.offsetHeight) * 50)}%)`;
  }
}
