import { onPress, texts } from "#core";
import type { DialogDefinition } from "#processing";
import type { StoryDialog } from "./dialog";
import type { Story } from "./story";

/** A host may ask for one dialog at a time. Buttons below it then lead on, back and out. */

const labels = { continue: "continue", close: "close", prev: "previous" };

type DialogAction = keyof typeof labels;

/** Puts the next dialog that is shown in the place of the present one, which stays when there is none. */
export function showOneDialog(story: Story, first?: DialogDefinition) {
  const left = story.ctx.removeDlgsAfter();
  for (let next = first; next; next = story.findNext(next)) {
    if (!story.showDialog(next).el) continue;
    for (const { el } of left) el?.remove();
    story.frameEl.scrollTop = 0;
    return;
  }
  story.ctx.dialogs = left;
}

export function getDialogButtons({ config, isFirstDialog }: StoryDialog) {
  const actions: DialogAction[] = [config.next ? "continue" : "close"];
  if (!isFirstDialog) actions.push("prev");
  return actions.map((actionBtn) => ({
    actionBtn,
    diaogBtn: texts.getText(labels[actionBtn]),
    showBtn: true,
  }));
}

export function bindDialogButtons({ story, config, el }: StoryDialog) {
  const actions: Record<DialogAction, () => void> = {
    continue: () => story.continueFrom(config.id),
    close: () => story.cfg.closeHandler?.(),
    prev: () => story.goTo(findPrevious(story.storyDef.dialogs, config.id)),
  };
  for (const button of el?.querySelectorAll<HTMLElement>(".pstory-dialog-btn") ?? []) {
    onPress(button, actions[button.dataset.action as DialogAction]);
  }
}

const findPrevious = (dialogs: readonly DialogDefinition[], dialogId: string) =>
  dialogs.find(({ next = [] }) => [next].flat().some(({ target }) => target === dialogId));
