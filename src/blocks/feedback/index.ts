/*
 * Registers the two chat button classes with their templates, and an empty option list as empty
 * context.
 */
import type { BlockFamily } from "#story";
import { QuickReplyButtons } from "./quick-replies";
import { feedbackTemplates } from "./templates";
import { FeedbackUndoButton } from "./undo-button";

export const family: BlockFamily = {
  classes: { QuickReplyButtons, FeedbackUndoButton },
  templates: feedbackTemplates,
  emptyContext: { options: [] },
};
