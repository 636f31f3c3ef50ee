import { ButtonsBlock, type ShownButton } from "../buttons";

/** Buttons in a story that looks like a chat. They have no frame, and start an action instead of storing a choice. */
export class ChatButtons extends ButtonsBlock {
  /** The chat around the buttons, which scrolls. */
  protected get chat() {
    return this.el?.closest<HTMLElement>(".pstory-container.quorv-feedback");
  }

  /** The story stores the option as the choice of this block, and continues with it. */
  protected startAction(actionId: string | undefined, option: ShownButton | undefined) {
    if (actionId) this.parent.notifyEvent(this, "actionEvent", { actionId, context: option });
  }
}
