/** Where an arrow key leads: to the next thing or to the one before. */
const steps: Readonly<Record<string, number | undefined>> = { ArrowRight: 1, ArrowLeft: -1 };

const content = ".pstory-block-content";

/** Marks a block that has no content element: the arrow keys then lead to the block itself. */
const blockMark = "data-quorv-block";

/** The elements of a block between which and its neighbours the arrow keys move. */
export function findStops(frame: HTMLElement) {
  const contents = [...frame.querySelectorAll<HTMLElement>(content)];
  if (contents.length > 0) return contents;
  if (!frame.matches(content)) frame.setAttribute(blockMark, "");
  return [frame];
}

function putFocus(element: HTMLElement) {
  // Buttons stay within reach of the Tab key.
  if (element.tabIndex < 0) element.tabIndex = -1;
  element.focus();
}

/**
 * Moves the focus through what a block offers: its answers, months or tabs. False where an arrow key leads out of the
 * block, and for every other key.
 */
export function moveInside(stops: readonly HTMLElement[], event: KeyboardEvent, step = steps[event.key]) {
  const { target, currentTarget } = event;
  if (!step) return false;
  const beforeFirst = step > 0 ? -1 : stops.length;
  const present = stops.findIndex((stop) => stop.contains(target as Element));
  if (present < 0 && target !== currentTarget) return false;
  const next = stops[(present < 0 ? beforeFirst : present) + step];
  if (next) putFocus(next);
  return next !== undefined;
}

/**
 * Moves the focus from a block to the next or the one before with the arrow keys, across all dialogs: before the first
 * block comes the title, after the last one the rating.
 */
export function moveBetweenBlocks(wrapper: HTMLElement, present: Element, key: string) {
  const step = steps[key];
  if (!step) return;
  // Blocks that hold others are passed over: the focus goes to what they hold. So is what a quiz has left behind.
  const stops = [...wrapper.querySelectorAll<HTMLElement>(`${content}, [${blockMark}]`)].filter(
    (element) => !element.querySelector(`${content}, [${blockMark}]`) && !element.closest("[inert]"),
  );
  const outside =
    step > 0 ? ".quorv-ratings-wrapper .quorv-ratings-text" : ".pstory-title-wrapper .pstory-title-text";
  const target =
    stops[stops.indexOf(present as HTMLElement) + step] ?? wrapper.querySelector<HTMLElement>(outside);
  if (target) putFocus(target);
}
