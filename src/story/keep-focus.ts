import { focusQuietly } from "#core";

const keyOf = ({ id, dataset }: HTMLElement) => id || dataset.id;

/**
 * Notes what in a story has the focus. Called when the dialogs have been drawn anew, the result gives it back to the
 * element of the same id, or to the dialog that held it.
 */
export function keepFocus(story: HTMLElement) {
  const focused = story.contains(document.activeElement)
    ? (document.activeElement as HTMLElement)
    : undefined;
  const dialogId = focused?.closest(".pstory-dialog-frame")?.id;
  if (!focused || !dialogId) return () => {};
  const [kind = ""] = focused.classList;
  const key = keyOf(focused);
  return () => {
    const dialog = ([...story.children] as HTMLElement[]).find(({ id }) => id === dialogId);
    if (!dialog) return;
    const alike = [...dialog.getElementsByClassName(kind)] as HTMLElement[];
    const same = key && alike.find((element) => keyOf(element) === key);
    if (!same) dialog.tabIndex = -1;
    focusQuietly(same || dialog);
  };
}
