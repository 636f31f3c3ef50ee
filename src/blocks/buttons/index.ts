/*
 * Registers buttons, links and single choices with their classes and templates. One processor
 * serves both "buttons" and "radio-button", while the other two types name none here. For
 * "buttons", drawnBy and versions have the same keys, so a new kind of button needs an entry in
 * both.
 */
import { type BlockFamily, codesOf, versionClasses } from "#story";
import { ButtonsBlock } from "./buttons-block";
import { ButtonsProcessor } from "./processor";
import { SelectOneBlock, selectOne } from "./select-one";
import { buttonTemplates } from "./templates";
import { buttonVersions } from "./versions";

export { ButtonsBlock } from "./buttons-block";
export type { ShownButton } from "./templates";

/**
 * Shared by three kinds of button: a row added to buttonVersions reaches all three, but not the
 * feedback kinds.
 */
const versions = codesOf(buttonVersions);

export const family: BlockFamily = {
  types: {
    buttons: {
      processor: "ButtonsProcessorBlock",
      drawnBy: {
        basic: "BTN-1",
        detailedLink: "LNK-5",
        feedbackQuestion: "QR-1",
        feedbackUndoButton: "FBU-1",
        "radio-button": "RB-4",
      },
      versions: {
        basic: versions,
        "radio-button": versions,
        detailedLink: versions,
        // Their classes are in the family of feedback.
        feedbackQuestion: { "QR-1": "QuickReplyButtons" },
        feedbackUndoButton: { "FBU-1": "FeedbackUndoButton" },
      },
    },
    "radio-button": { processor: "ButtonsProcessorBlock" },
    "external-links": { drawnBy: "ButtonsBlock" },
    selectOne: { drawnBy: "SelectOneBlock" },
  },
  classes: { ...versionClasses(ButtonsBlock, buttonVersions), SelectOneBlock },
  processors: { ButtonsProcessorBlock: ButtonsProcessor },
  templates: { ...buttonTemplates, "pstory-block-selectOne": selectOne },
};
