import { focusWithoutRing, layOutSkippedRows } from "#core";

const topOf = (element: Element) => element.getBoundingClientRect().top;
const keyOf = ({ id, dataset }: HTMLElement) => id || dataset.id;

/**
 * Notes where the customer is in a story. Called when its dialogs have been drawn anew, the result puts what had the
 * focus, or else the dialog at the upper edge, where it was on the screen.
 */
export function keepPosition(story: HTMLElement, scroller: HTMLElement) {
  const { scrollTop } = scroller;
  const dialogs = [...story.children] as HTMLElement[];
  const focused = document.activeElement as HTMLElement | null;
  const holder = dialogs.find((dialog) => dialog.contains(focused));
  const dialog = holder ?? dialogs.filter((each) => topOf(each) <= topOf(scroller)).pop();
  if (!dialog || (!holder && scrollTop === 0)) return () => {};
  const tops = { focused: focused && topOf(focused), dialog: topOf(dialog) };
  const key = holder && focused && keyOf(focused);
  const kind = focused?.classList[0] ?? "";

  return () => {
    scroller.scrollTop = scrollTop;
    const present = [...story.children] as HTMLElement[];
    const successor = present.find(({ id }) => id === dialog.id);
    if (!successor) return;
    for (const above of present.slice(0, present.indexOf(successor) + (holder ? 1 : 0)))
      layOutSkippedRows(above);
    const alike = key ? ([...successor.getElementsByClassName(kind)] as HTMLElement[]) : [];
    const same = alike.find((element) => keyOf(element) === key);
    const target = same ?? successor;
    scroller.scrollTop += topOf(target) - ((same ? tops.focused : tops.dialog) ?? 0);
    if (holder) focusWithoutRing(target);
  };
}

/**
 * After a choice the customer stays at the same point of the story, below the blocks that are pinned there. Where the
 * story has become too short for that, it goes back as far as it must, but not past the first of the new dialogs: rather
 * it gets more space at its end, so that the blocks stay pinned.
 */
export function keepPinned(
  story: HTMLElement,
  scroller: HTMLElement,
  scrollTop: number,
  newDialog?: HTMLElement,
) {
  story.style.paddingBottom = "";
  const pinned = [...story.querySelectorAll(".pstory-collapse-enabled.pstory-fixed")];
  if (pinned.length === 0 || !newDialog) return;
  layOutSkippedRows(story);
  scroller.scrollTop = scrollTop;
  const edge = Math.max(...pinned.map((block) => block.getBoundingClientRect().bottom));
  const target = Math.min(scrollTop, scroller.scrollTop + topOf(newDialog) - edge);
  if (target < scroller.scrollTop + 1) return;
  const height = target + scroller.clientHeight;
  story.style.paddingBottom = `${height}px`;
  story.style.paddingBottom = `${2 * height - scroller.scrollHeight}px`;
  scroller.scrollTop = target;
}
