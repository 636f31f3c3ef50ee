/** After rows have moved, a tap within this time, in milliseconds, was aimed at the row that was there before. */
const aimingTime = 400;

const findRows = (screen: Element) => [...screen.querySelectorAll<HTMLElement>("[data-category-id]")];

export const findRow = (screen: Element, category?: string) =>
  findRows(screen).find(({ dataset }) => dataset.categoryId === category);

const topOf = (row: Element) => row.getBoundingClientRect().top;

/** Where the customer sees each category, from the bottom up. */
export const findPlaces = (screen: Element) =>
  findRows(screen)
    .map((row) => ({ category: row.dataset.categoryId, top: topOf(row) }))
    .reverse();

/** Called with the places before the rows moved. For a moment, taps reach the row at which the customer has aimed. */
export function followRows(screen: HTMLElement, places: ReturnType<typeof findPlaces>) {
  const pause = screen.firstElementChild?.animate({ pointerEvents: ["none", "none"] }, aimingTime);
  // A mouse may be released after the pause.
  const end = performance.now() + 2 * aimingTime;
  screen.onclick = ({ target, clientX, clientY }) => {
    const aimed = places.find(({ top }) => top < clientY);
    const row = findRow(screen, aimed?.category);
    if (target !== screen || performance.now() > end || !aimed || !row) return;
    pause?.cancel();
    row.scrollIntoView({ block: "nearest" });
    const control = document.elementFromPoint(clientX, clientY + topOf(row) - aimed.top);
    (control as HTMLElement | null)?.click();
  };
}
