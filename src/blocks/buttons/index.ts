import type { BlockFamily } from "#story";
import { ButtonsBlock } from "./buttons-block";
import { ButtonsProcessor } from "./processor";
import { SelectOneBlock, selectOne } from "./select-one";
import { buttonTemplates } from "./templates";
import { buttonClasses } from "./versions";

export { ButtonsBlock } from "./buttons-block";
export type { ShownButton } from "./templates";

export const family: BlockFamily = {
  types: {
    buttons: {
      processor: ButtonsProcessor,
      drawnBy: {
        basic: "BTN-1",
        detailedLink: "LNK-5",
        feedbackQuestion: "QR-1",
        feedbackUndoButton: "FBU-1",
        "radio-button": "RB-4",
      },
      versions: {
        basic: {
          "BTN-1": "NewButtonsBlock",
          "BTN-2": "NewButtonsBlockBTN2",
          "BTN-3": "NewButtonsBlockBTN3",
          "BTN-4": "NewButtonsBlockBTN4",
          "BTN-6": "NewButtonsBlockBTN6",
        },
        "radio-button": {
          "RB-1": "RadioButton",
          "RB-2": "RadioButtonRB2",
          "RB-3": "RadioButtonRB3",
          "RB-4": "RadioButtonRB4",
        },
        detailedLink: {
          "LNK-1": "triviaButtons",
          "LNK-2": "triviaButtonsLNK2",
          "LNK-5": "triviaButtonsLNK5",
          "LNK-6": "triviaButtonsLNK6",
        },
        // Their classes are in the family of feedback.
        feedbackQuestion: { "QR-1": "QuickReplyButtons" },
        feedbackUndoButton: { "FBU-1": "FeedbackUndoButton" },
      },
    },
    "radio-button": { processor: ButtonsProcessor, drawnBy: undefined },
    "external-links": { processor: undefined, drawnBy: ButtonsBlock },
    selectOne: { processor: undefined, drawnBy: SelectOneBlock },
  },
  classes: buttonClasses,
  processors: { ButtonsProcessorBlock: ButtonsProcessor },
  templates: { ...buttonTemplates, "pstory-block-selectOne": selectOne },
};
