import { ButtonsBlock, type ShownButton } from "../buttons";

/** What the customer taps in a story that reads like a chat. It has no frame, and starts an action instead of choosing. */
export class ChatButtons extends ButtonsBlock {
  /** The chat that the buttons stand in, which scrolls. */
  protected get chat() {
    return this.el?.closest<HTMLElement>(".pstory-container.quorv-feedback");
  }

  /** The story keeps the option as what was chosen here, and goes on from it. */
  protected startAction(actionId: string | undefined, option: ShownButton | undefined) {
    if (actionId) this.parent.notifyEvent(this, "actionEvent", { actionId, context: option });
  }
}
