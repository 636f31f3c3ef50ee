const rootOf = (element: Element) => element.closest("#quorv-responsive-container");

/** Moves the focus from the rating back to the end of the story. */
function focusLastBlock(from: Element) {
  const blocks = rootOf(from)?.querySelectorAll<HTMLElement>(".pstory-block-frame .pstory-block-content");
  blocks?.[blocks.length - 1]?.focus();
}

/**
 * Lets the arrow keys move the focus between the end of the story, the title of the rating and its stars. Enter selects
 * the star with the focus. For Space, the browser does this itself.
 */
export function bindRatingKeys(strip: HTMLElement) {
  const stars = () => [...strip.querySelectorAll<HTMLElement>(".quorv-rating-input")];
  strip.addEventListener("keydown", (event) => {
    // By default, each arrow key would select the next star, and so send a rating.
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

/** Lets the keyboard leave the thanks: the left arrow key leads back to the story, Tab to the button that closes it. */
export function bindThanksKeys(thanks: HTMLElement) {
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
