const rootOf = (element: Element) => element.closest("#quorv-responsive-container");

/** Back from the rating, or from the thanks, to the end of the story. */
function focusLastBlock(from: Element) {
  const blocks = rootOf(from)?.querySelectorAll<HTMLElement>(".pstory-block-frame .pstory-block-content");
  blocks?.[blocks.length - 1]?.focus();
}

/**
 * Moves the focus with the arrow keys from the story to the title of the rating and from star to star. Enter gives the
 * star that has the focus; Space does so by itself.
 */
export function moveOnStrip(strip: HTMLElement) {
  const stars = () => [...strip.querySelectorAll<HTMLElement>(".quorv-rating-input")];
  strip.addEventListener("keydown", (event) => {
    // The browser would choose the next star with every arrow key, and the first steps would already be a rating.
    const isStar = (event.target as Element).matches(".quorv-rating-input");
    if (isStar && event.key.startsWith("Arrow")) event.preventDefault();
  });
  strip.addEventListener("keyup", ({ target, key }) => {
    const all = stars();
    const index = all.indexOf(target as HTMLElement);
    if (key === "ArrowRight") all[index + 1]?.focus();
    else if (key === "ArrowLeft" && index > 0) all[index - 1]?.focus();
    else if (key === "ArrowLeft") focusLastBlock(strip);
    else if (key === "Enter") all[index]?.click();
  });
}

/** From the thanks the way leads back to the story, or to the button that closes it. */
export function moveFromThanks(thanks: HTMLElement) {
  thanks.addEventListener("keyup", ({ key }) => {
    if (key === "ArrowLeft") focusLastBlock(thanks);
  });
  thanks.addEventListener("keydown", (event) => {
    if (event.key !== "Tab" || event.shiftKey) return;
    const closeButton = rootOf(thanks)?.querySelector<HTMLElement>(
      ".pstory-title-wrapper .pstory-title-close",
    );
    if (!closeButton) return;
    event.preventDefault();
    closeButton.focus();
  });
}
