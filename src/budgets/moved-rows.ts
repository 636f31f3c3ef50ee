/**
 * After rows have moved, a tap that ends within this time, in milliseconds, was aimed at what was there before: the
 * finger needs 400 to get there, and 100 to leave the screen again.
 */
const aimingTime = 500;

export const stopButton = ".quorv-stop-budget-button";

/** The row with the same category as that of a control which was there before. */
export function findRow(screen: Element, control: Element) {
  const category = control.closest<HTMLElement>("[data-category-id]")?.dataset.categoryId;
  const rows = [...screen.querySelectorAll<HTMLElement>("[data-category-id]")];
  return rows.find(({ dataset }) => dataset.categoryId === category);
}

/** Where the customer sees the fields and buttons of the rows. */
export const findPlaces = (screen: Element) =>
  [...screen.querySelectorAll("[data-category-id] input")].map((control) => ({
    control,
    box: control.getBoundingClientRect(),
  }));

/** Called with the places before the rows moved. For a moment, taps reach the row at which the customer has aimed. */
export function followRows(element: HTMLElement, places: ReturnType<typeof findPlaces>) {
  const rows = element.querySelector(".quorv-manage-budgets-template");
  rows?.animate({ pointerEvents: ["none", "none"] }, aimingTime);
  // A mouse may be released after the pause.
  const end = performance.now() + 2 * aimingTime;
  element.onclick = ({ target, clientX: x, clientY: y }) => {
    const isBehindRows = (target as Element).contains(rows) && target !== rows;
    if (!isBehindRows || performance.now() > end) return;
    const aimed = places.find(
      ({ box }) => box.left <= x && x < box.right && box.top <= y && y < box.bottom,
    )?.control;
    if (!aimed) return;
    // A new budget no longer has the button that adds it, but its field does the same.
    const control = aimed.matches(stopButton) ? stopButton : ".quorv-budget-amount";
    findRow(element, aimed)?.querySelector<HTMLElement>(control)?.click();
  };
}
