import { isPressKey } from "#core";
import { arrowSteps } from "#story";
import { ButtonsBlock } from "./buttons-block";

/** Buttons through whose answers the arrow keys lead, on the way from block to block. */
export class NewButtonsBlock extends ButtonsBlock {
  protected override get templateId() {
    return "buttons-new";
  }

  override getHtmlTemplateId(className: string) {
    return className === "quorv-trivia" ? "trivia-buttons" : this.templateId;
  }

  /** Reaches the content of the block, and the answers in it, which can take the focus as well. */
  protected override keyUpEvent(event: KeyboardEvent) {
    const { key, target, currentTarget } = event;
    const isOnContent = target === currentTarget;
    const [first] = this.optionElements;
    if (isOnContent && first && isPressKey(event)) {
      first.focus();
      first.click();
      return;
    }
    const step = arrowSteps[key] ?? 0;
    const answers = this.optionElements.filter((element) => element.matches(".pstory-radio-button"));
    const beforeFirst = step > 0 ? -1 : answers.length;
    const position = isOnContent ? beforeFirst : answers.indexOf(target as HTMLElement);
    const next = isOnContent || position >= 0 ? answers[position + step] : undefined;
    if (step && next) next.focus();
    else super.keyUpEvent(event);
  }
}

/** The story may offer this block only while its first option is active. */
export class NewButtonsBlockBTN2 extends NewButtonsBlock {
  protected override get templateId() {
    return "buttons-btn2";
  }

  override afterRender(el: HTMLElement) {
    super.afterRender(el);
    const { class: className, options } = this.layoutInstructions;
    if (className !== "quorv-radio-buttons" && options[0]?.active === false && this.frameEl) {
      this.frameEl.hidden = true;
    }
  }
}

/** Outlined buttons: a host's colour goes into their lines and words. */
export class NewButtonsBlockBTN3 extends NewButtonsBlock {
  protected override get templateId() {
    return "buttons-btn3";
  }

  protected override setThemeClasses() {
    if (this.frameEl?.classList.contains("quorv-secondary")) return;
    this.putThemeColor("brandColor", "", "button-coloring");
  }
}
