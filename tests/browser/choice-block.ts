import { append, html } from "#core";
import { Block, blockFactory } from "#story";

/** A block with one button. Its choice is the id of the block, so that a story can continue from it. */
class ChoiceBlock extends Block {
  override getHtmlTemplateId() {
    return undefined;
  }

  override render(el: HTMLElement) {
    const button = html`<button class="pstory-block-frame">${this.layoutInstructions.id}</button>`;
    this.frameEl = append(el, button) ?? undefined;
  }

  override bindEvents() {
    this.frameEl?.addEventListener("click", () => {
      this.parent.notifyEvent(this, "setSelectedValue", this.layoutInstructions.id);
    });
  }
}

blockFactory.registerBlock("buttons", { blockClass: ChoiceBlock, class: "choice" });

export const choice = (id: string) => ({
  type: "buttons",
  class: "choice",
  id,
  var: "answer",
  options: [{ id, txt: id }],
});
