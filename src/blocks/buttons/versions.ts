import { ButtonsBlock } from "./buttons-block";
import { LinkRows } from "./link-rows";
import { NewButtonsBlock, NewButtonsBlockBTN2, NewButtonsBlockBTN3 } from "./new-buttons";
import { SelectOneBlock } from "./select-one";
import { showTouches } from "./touch-ripple";

class ButtonsBlockProduct extends ButtonsBlock {
  override bindEvnetsForAnimation() {
    for (const button of this.optionElements) showTouches(button);
  }
}

/** A version that differs from its base class only in its markup. */
const version = (kind: typeof ButtonsBlock, templateId: string) =>
  class extends kind {
    protected override get templateId() {
      return templateId;
    }
  };

/** A host's brand colour is used for all answers, its header colour for the chosen one. */
class RadioButtonRB2 extends version(ButtonsBlock, "radio-button-rb2") {
  protected override setThemeClasses() {
    const answers = ".pstory-radio-button, .pstory-radio-button label";
    this.addThemeClass("brandColor", answers);
    this.addThemeClass("brandColor", answers, "border-color");
    this.addThemeClass("headerColor", "", "rb2");
  }
}

/** The kinds of buttons and their versions, by the names of the catalog. */
export const buttonClasses = {
  ButtonsBlock,
  ButtonsBlockProduct,
  SelectOneBlock,

  RadioButton: version(ButtonsBlock, "radio-button"),
  RadioButtonRB2,
  RadioButtonRB3: version(ButtonsBlock, "radio-button-rb3"),
  RadioButtonRB4: version(ButtonsBlock, "radio-button-rb4"),

  NewButtonsBlock,
  NewButtonsBlockBTN2,
  NewButtonsBlockBTN3,
  NewButtonsBlockBTN4: version(NewButtonsBlock, "buttons-btn4"),
  NewButtonsBlockBTN6: version(NewButtonsBlockBTN3, "buttons-btn6"),

  triviaButtons: LinkRows,
  triviaButtonsLNK2: version(LinkRows, "trivia-buttons-lnk2"),
  triviaButtonsLNK5: version(LinkRows, "trivia-buttons-lnk5"),
  triviaButtonsLNK6: version(LinkRows, "trivia-buttons-lnk6"),
};
