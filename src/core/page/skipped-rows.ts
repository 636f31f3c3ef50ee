/**
 * Makes the browser lay out the rows that it skips while they are out of view, so that the element has its real height.
 * The browser then remembers the height of each row.
 */
export function layOutSkippedRows(element: HTMLElement) {
  element.style.setProperty("--quorv-out-of-view", "visible");
  requestAnimationFrame(() =>
    requestAnimationFrame(() => element.style.removeProperty("--quorv-out-of-view")),
  );
}
