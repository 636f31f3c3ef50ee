import { onPress, texts } from "#core";

/**
 * A host may show one dialog at a time. These buttons below it then lead to the next or previous dialog, or close the
 * story.
 */

const labels = { continue: "continue", close: "close", prev: "previous" } as const;

export type DialogStep = keyof typeof labels;

export function getDialogButtons(hasNext: boolean, isFirst: boolean) {
  const steps: DialogStep[] = [hasNext ? "continue" : "close"];
  if (!isFirst) steps.push("prev");
  return steps.map((actionBtn) => ({
    actionBtn,
    diaogBtn: texts.getText(labels[actionBtn]),
    showBtn: true,
  }));
}

export function bindDialogButtons(dialog: Element, onStep: (step: DialogStep) => void) {
  for (const button of dialog.querySelectorAll<HTMLElement>(".pstory-dialog-btn")) {
    onPress(button, () => onStep(button.dataset.action as DialogStep));
  }
}
