import { focusWithoutRing, layOutSkippedRows } from "#core";

const topOf = (element: Element) => element.getBoundingClientRect().top;
const keyOf = ({ id, dataset }: HTMLElement) => id || dataset.id;

/**
 * Remembers what the customer sees of a story before it is redrawn. Call the result afterwards: it restores the
 * position on the screen of the element with the focus, or else of the dialog at the upper edge.
 */
export function rememberPosition(story: HTMLElement, scroller: HTMLElement) {
  const { scrollTop } = scroller;
  const dialogs = [...story.children] as HTMLElement[];
  const focused = document.activeElement as HTMLElement | null;
  const focusedDialog = dialogs.find((dialog) => dialog.contains(focused));
  const dialog = focusedDialog ?? dialogs.filter((each) => topOf(each) <= topOf(scroller)).pop();
  if (!dialog || (!focusedDialog && scrollTop === 0)) return () => {};
  const tops = { focused: focused && topOf(focused), dialog: topOf(dialog) };
  const key = focusedDialog && focused && keyOf(focused);
  const kind = focused?.classList[0] ?? "";

  return () => {
    scroller.scrollTop = scrollTop;
    const current = [...story.children] as HTMLElement[];
    const successor = current.find(({ id }) => id === dialog.id);
    if (!successor) return;
    for (const above of current.slice(0, current.indexOf(successor) + (focusedDialog ? 1 : 0)))
      layOutSkippedRows(above);
    const candidates = key ? ([...successor.getElementsByClassName(kind)] as HTMLElement[]) : [];
    const sameElement = candidates.find((element) => keyOf(element) === key);
    const target = sameElement ?? successor;
    scroller.scrollTop += topOf(target) - ((sameElement ? tops.focused : tops.dialog) ?? 0);
    if (focusedDialog) focusWithoutRing(target);
  };
}

/**
 * Keeps the scroll position after a choice, below the pinned blocks. If the story has become too short for that, it
 * scrolls to the first new dialog, and adds space at the end so that the blocks can stay pinned.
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
