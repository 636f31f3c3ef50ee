import { isPlainMap } from "#core";
import {
  Expression,
  type OptionDefinition,
  type OptionLayout,
  OptionModel,
  type OptionsLayout,
  OptionsProcessor,
  withoutLog,
  withoutMarkup,
} from "#processing";

export interface ButtonLayout extends OptionLayout {
  /** The page of the app that the button leads to. */
  navigateTarget?: unknown;
  payload?: unknown;
  txt1?: string;
  txt2?: string;
  /** Only on the two halves of a toggle, whose ids are "on" and "off". */
  on?: boolean;
  off?: boolean;
}

/** "buttons" and "radio-button" */
export interface ButtonsLayout extends OptionsLayout<ButtonLayout> {
  buttonType?: string;
}

/** Buttons: choices, toggles, and links that lead to a page of the app. */
export class ButtonsProcessor extends OptionsProcessor<ButtonLayout> {
  override processData(): ButtonsLayout | undefined {
    return this.processOptions(this.config.options, "default", "selected");
  }

  protected override makeOptions(definition: OptionDefinition, selectedId: unknown) {
    const { type } = definition;
    if (type === "toggle") return this.makeToggle(definition, selectedId);

    const isLink = type === "navigateToPage" || type === "payload";
    const buttons: ButtonLayout[] = isLink
      ? [this.makeSingleOption(definition, selectedId)]
      : this.makePlainOptions(definition, selectedId);
    for (const button of buttons) this.completeButton(button, definition);
    return buttons;
  }

  private completeButton(button: ButtonLayout, definition: OptionDefinition) {
    const target = this.findTarget(button, definition);
    if (target) {
      button.navigateTarget = this.evalNavigateTarget(target);
      if (button.payload) button.payload = withoutMarkup(() => this.fillPayload(button.payload));
    }
    Object.assign(button, this.processTexts(button, ["txt1", "txt2"], button, this.model));
  }

  /** The target in the definition of a button. In a block of links it is the id. */
  private findTarget(button: ButtonLayout, definition: OptionDefinition) {
    const { buttonType } = this.config;
    if (buttonType === "navigateTo" || buttonType === "quorv-trivia") {
      return definition.type === "data" ? button.id : definition.id;
    }
    return button.type === "navigateToPage" && button.navigateTarget;
  }

  /** The value that the target names in the story. Addresses and names of whole tables stay as they are. */
  evalNavigateTarget(target: unknown) {
    // Long account numbers would change if they were evaluated.
    if (typeof target !== "string" || /^\d+$/.test(target)) return target;
    try {
      const expression = new Expression(target);
      // "cards/0" and "2021-03" are pages, not sums.
      if (/^[-/*%]$/.test(String(expression.exp.operator))) return target;
      const value = expression.eval(this.model, null, withoutLog);
      return Number.isNaN(value) || typeof value === "object" ? target : value;
    } catch {
      return target;
    }
  }

  /** The payload of a link, for the host. Every text in it is a text id. */
  private fillPayload(value: unknown): unknown {
    if (typeof value === "string") return this.processText(value);
    if (Array.isArray(value)) return value.map((entry) => this.fillPayload(entry));
    if (!isPlainMap(value)) return value;
    return Object.fromEntries(Object.entries(value).map(([key, entry]) => [key, this.fillPayload(entry)]));
  }

  /** The two halves of a toggle. It keeps its state when the customer goes back in the story. */
  private makeToggle(definition: OptionDefinition, selectedId: unknown): ButtonLayout[] {
    const { type, onTxt, onText, offTxt, offText } = definition;
    if (this.config.var) this.model.varValuesForSave[this.config.var] = true;
    // The state that a toggle shows counts as chosen, so the story continues with it.
    this.config.selected ||= "off";

    const makeHalf = (id: string, textId: unknown) => {
      const selected = id === (selectedId || "off");
      const half = { type, id, class: "quorv-toggle", on: id === "on", off: id === "off", selected };
      return { ...half, text: this.processText(textId, new OptionModel(half, this.model)) };
    };
    return [makeHalf("on", onTxt || onText), makeHalf("off", offTxt || offText)];
  }
}
