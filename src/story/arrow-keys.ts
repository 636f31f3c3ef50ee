const steps: Record<string, number | undefined> = { ArrowRight: 1, ArrowLeft: -1 };

/**
 * Moves the focus from block to block with the left and right arrow keys, across all dialogs: before the first block
 * stands the title, after the last one the rating.
 */
export function moveBetweenBlocks(wrapper: HTMLElement, frame: HTMLElement, key: string) {
  const step = steps[key];
  if (!step) return;
  const contents = [...wrapper.querySelectorAll<HTMLElement>(".pstory-block-frame .pstory-block-content")];
  const present = frame.querySelector<HTMLElement>(".pstory-block-content");
  const index = (present ? contents.indexOf(present) : -1) + step;
  const outside =
    step > 0 ? ".quorv-ratings-wrapper .quorv-ratings-text" : ".pstory-title-wrapper .pstory-title-text";
  (contents[index] ?? wrapper.querySelector<HTMLElement>(outside))?.focus();
}
