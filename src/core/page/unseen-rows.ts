/**
 * Lays out what otherwise waits until it comes near, so that an element has its true height. Its rows remember theirs
 * from then on.
 */
export function layOutUnseen(element: HTMLElement) {
  element.style.setProperty("--quorv-out-of-view", "visible");
  requestAnimationFrame(() =>
    requestAnimationFrame(() => element.style.removeProperty("--quorv-out-of-view")),
  );
}
