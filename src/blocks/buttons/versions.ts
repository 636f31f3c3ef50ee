/*
 * Lists the versions of the button blocks: the template of each and, where needed, its code and
 * its block class. The template names are the keys of `buttonTemplates` without "pstory-block-",
 * so "buttons-btn2" belongs to "pstory-block-buttons-btn2" and both must change together. The two
 * small classes here only change how `ButtonsBlock` reacts to touch or takes its colours.
 */
import type { VersionRow } from "#story";
import { ButtonsBlock } from "./buttons-block";
import { LinkRows } from "./link-rows";
import { ButtonsWhileActive, NewButtonsBlock, OutlinedButtons } from "./new-buttons";
import { showTouches } from "./touch-ripple";

class ButtonsWithRipples extends ButtonsBlock {
  /**
   * Each call adds new listeners, so a second call on the same elements would show two spots per
   * touch.
   */
  override bindEvnetsForAnimation() {
    for (const button of this.optionElements) showTouches(button);
  }
}

/** A host's brand colour is used for all answers, its header colour for the chosen one. */
class ColoredAnswers extends ButtonsBlock {
  /**
   * The inherited method is not called, so these three are the only theme classes this method
   * adds.
   */
  protected override setThemeClasses() {
    const answers = ".pstory-radio-button, .pstory-radio-button label";
    this.addThemeClass("brandColor", answers);
    // The same elements again, this time for the colour of their border.
    this.addThemeClass("brandColor", answers, "border-color");
    this.addThemeClass("headerColor", "", "rb2");
  }
}

/**
 * Two versions may share a class and differ only in their template, as BTN-2's neighbours BTN-1
 * and BTN-4 do.
 */
export const buttonVersions: Record<string, VersionRow> = {
  ButtonsBlock: { template: "buttons" },
  ButtonsBlockProduct: { kind: ButtonsWithRipples, template: "buttons" },

  NewButtonsBlock: { code: "BTN-1", kind: NewButtonsBlock, template: "buttons-new" },
  NewButtonsBlockBTN2: { code: "BTN-2", kind: ButtonsWhileActive, template: "buttons-btn2" },
  NewButtonsBlockBTN3: { code: "BTN-3", kind: OutlinedButtons, template: "buttons-btn3" },
  NewButtonsBlockBTN4: { code: "BTN-4", kind: NewButtonsBlock, template: "buttons-btn4" },
  NewButtonsBlockBTN6: { code: "BTN-6", kind: OutlinedButtons, template: "buttons-btn6" },

  RadioButton: { code: "RB-1", template: "radio-button" },
  RadioButtonRB2: { code: "RB-2", kind: ColoredAnswers, template: "radio-button-rb2" },
  RadioButtonRB3: { code: "RB-3", template: "radio-button-rb3" },
  RadioButtonRB4: { code: "RB-4", template: "radio-button-rb4" },

  triviaButtons: { code: "LNK-1", kind: LinkRows, template: "trivia-buttons" },
  triviaButtonsLNK2: { code: "LNK-2", kind: LinkRows, template: "trivia-buttons-lnk2" },
  triviaButtonsLNK5: { code: "LNK-5", kind: LinkRows, template: "trivia-buttons-lnk5" },
  triviaButtonsLNK6: { code: "LNK-6", kind: LinkRows, template: "trivia-buttons-lnk6" },
};
