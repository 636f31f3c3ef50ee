/** Where an arrow key leads: to the next thing or to the one before. */
export const arrowSteps: Readonly<Record<string, number | undefined>> = { ArrowRight: 1, ArrowLeft: -1 };

/**
 * Moves the focus from a block to the next or the one before with the arrow keys, across all dialogs: before the first
 * block stands the title, after the last one the rating.
 */
export function moveBetweenBlocks(wrapper: HTMLElement, present: Element, key: string) {
  const step = arrowSteps[key];
  if (!step) return;
  const contents = [...wrapper.querySelectorAll<HTMLElement>(".pstory-block-frame .pstory-block-content")];
  // Blocks that hold others are passed over: the focus goes to what they hold.
  const places = contents.filter((content) => !content.querySelector(".pstory-block-content"));
  const outside =
    step > 0 ? ".quorv-ratings-wrapper .quorv-ratings-text" : ".pstory-title-wrapper .pstory-title-text";
  const target =
    places[places.indexOf(present as HTMLElement) + step] ?? wrapper.querySelector<HTMLElement>(outside);
  if (target && !target.hasAttribute("tabindex")) target.tabIndex = -1;
  target?.focus();
}
