import { latestKey } from "./focus";

/** How long the page stays covered, in milliseconds. */
const coverTime = 300;

/**
 * Called when a tap or key brings something else under the finger. The cover takes the second tap of a double tap until
 * it has faded, and the same key if it is pressed twice.
 */
export function coverPage(className = "") {
  const cover = document.createElement("div");
  cover.className = `quorv-cover ${className}`;
  // The focus stays where it is.
  cover.onmousedown = (event) => event.preventDefault();
  // Outside of the body, whose content the next screen may replace.
  document.documentElement.append(cover);
  cover.animate({ opacity: [1, 0] }, coverTime);

  const usedKey = latestKey();
  const keys = new AbortController();
  const ignoreRepeated = (event: KeyboardEvent) => {
    if (event.key !== usedKey) {
      keys.abort();
      return;
    }
    event.preventDefault();
    event.stopImmediatePropagation();
  };
  addEventListener("keydown", ignoreRepeated, { capture: true, signal: keys.signal });
  // On a slow phone, taps wait until the next screen is drawn.
  requestAnimationFrame(() =>
    setTimeout(() => {
      cover.remove();
      keys.abort();
    }, coverTime),
  );
}
