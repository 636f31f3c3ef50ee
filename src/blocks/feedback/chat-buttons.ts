import { ButtonsBlock, type ShownButton } from "../buttons";

/** What the customer taps in a story that reads like a chat. It has no frame, and starts an action instead of choosing. */
export class ChatButtons extends ButtonsBlock {
  /** The elements that the block drew, and the chat that they stand in, which scrolls. */
  protected drawn: HTMLElement[] = [];
  protected chat?: HTMLElement;

  override render(el: HTMLElement) {
    const position = el.childElementCount;
    super.render(el);
    this.drawn = [...el.children].slice(position) as HTMLElement[];
    this.chat = el.closest<HTMLElement>(".pstory-container.quorv-feedback") ?? undefined;
  }

  /** The story keeps the option as what was chosen here, and goes on from it. */
  protected startAction(actionId: string | undefined, option: ShownButton | undefined) {
    if (actionId) this.parent.notifyEvent(this, "actionEvent", { actionId, context: option });
  }
}
