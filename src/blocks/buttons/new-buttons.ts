import { isPressKey } from "#core";
import { quizClasses } from "#story";
import { ButtonsBlock } from "./buttons-block";

/** Buttons with answers that the arrow keys move through before they go on to the next block. */
export class NewButtonsBlock extends ButtonsBlock {
  override getHtmlTemplateId(className: string) {
    return className === quizClasses.question ? "trivia-buttons" : this.templateId;
  }

  /** Called for keys on the content of the block, and on the answers in it, which can take the focus as well. */
  protected override keyUpEvent(event: KeyboardEvent) {
    const [first] = this.optionElements;
    if (event.target === event.currentTarget && first && isPressKey(event)) {
      first.focus();
      first.click();
    } else {
      super.keyUpEvent(event);
    }
  }
}

/** The story may show this block only while its first option is active. */
export class ButtonsWhileActive extends NewButtonsBlock {
  override afterRender(el: HTMLElement) {
    super.afterRender(el);
    const { class: className, options } = this.layoutInstructions;
    if (className !== "quorv-radio-buttons" && options[0]?.active === false && this.frameEl) {
      this.frameEl.hidden = true;
    }
  }
}

/** Outlined buttons: a host's colour is used for their borders and texts. */
export class OutlinedButtons extends NewButtonsBlock {
  protected override setThemeClasses() {
    if (this.frameEl?.classList.contains("quorv-secondary")) return;
    this.addThemeClass("brandColor", "", "button-coloring");
  }
}
