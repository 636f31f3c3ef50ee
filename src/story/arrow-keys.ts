/** The direction of each arrow key. */
const steps: Readonly<Record<string, number | undefined>> = { ArrowRight: 1, ArrowLeft: -1 };

const contentSelector = ".pstory-block-content";

/** Set on blocks without a content element. The arrow keys then move to the block itself. */
const blockAttribute = "data-quorv-block";

/** The elements of a block that the arrow keys move to from other blocks. */
export function findStops(frame: HTMLElement) {
  const contents = [...frame.querySelectorAll<HTMLElement>(contentSelector)];
  if (contents.length > 0) return contents;
  if (!frame.matches(contentSelector)) frame.setAttribute(blockAttribute, "");
  return [frame];
}

function focusStop(element: HTMLElement) {
  // Buttons must stay reachable with the Tab key.
  if (element.tabIndex < 0) element.tabIndex = -1;
  element.focus();
}

/**
 * Moves the focus between the answers, months or tabs of a block. Returns false for other keys, and if there is nothing
 * more in this direction.
 */
export function moveFocusInside(
  stops: readonly HTMLElement[],
  event: KeyboardEvent,
  step = steps[event.key],
) {
  const { target, currentTarget } = event;
  if (!step) return false;
  const beforeFirst = step > 0 ? -1 : stops.length;
  // The content of a block may be a stop too, and contains the others.
  const current = stops.map((stop) => stop.contains(target as Element)).lastIndexOf(true);
  if (current < 0 && target !== currentTarget) return false;
  const next = stops[(current < 0 ? beforeFirst : current) + step];
  if (next) focusStop(next);
  return next !== undefined;
}

/**
 * Moves the focus to the next or previous block with the arrow keys, also in another dialog. Before the first block
 * comes the title, after the last one the rating.
 */
export function moveFocusToBlock(wrapper: HTMLElement, present: Element, key: string) {
  const step = steps[key];
  if (!step) return;
  // Skip blocks that contain others, and answered pages of a quiz.
  const stops = [...wrapper.querySelectorAll<HTMLElement>(`${contentSelector}, [${blockAttribute}]`)].filter(
    (element) =>
      !element.querySelector(`${contentSelector}, [${blockAttribute}]`) && !element.closest("[inert]"),
  );
  const outside =
    step > 0 ? ".quorv-ratings-wrapper .quorv-ratings-text" : ".pstory-title-wrapper .pstory-title-text";
  const target =
    stops[stops.indexOf(present as HTMLElement) + step] ?? wrapper.querySelector<HTMLElement>(outside);
  if (target) focusStop(target);
}
