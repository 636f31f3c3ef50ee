const marker = "...";
/** Each pass makes the browser lay out the text anew. */
const mostPasses = 150;

/** One pixel more is no overflow: sizes given in em are rounded. */
export const checkElementOverflow = (element: HTMLElement) => element.scrollHeight > element.offsetHeight + 1;

/** Drops the last word, with the marker of an earlier pass, and marks the new last one. */
export function clipWordAddEllipsis<T>(value: T) {
  if (typeof value !== "string") return value;
  const words = value.split(" ").slice(0, -1);
  return words.length > 0 ? words.join(" ") + marker : "";
}

/** Drops the last letter before the marker, and a blank that would be left there. */
export function clipLetterAddEllipsis<T>(value: T) {
  return typeof value === "string" ? value.slice(0, -4).replace(/ $/, "") + marker : value;
}

/**
 * Shortens the text of an element until it fits its box, letter by letter or word by word. What it can't shorten
 * keeps its last state, and an error is logged.
 */
export function generateEllipsisString(element: HTMLElement, byLetter?: unknown) {
  try {
    if (!checkElementOverflow(element)) return element;
    const clip = byLetter === true ? clipLetterAddEllipsis : clipWordAddEllipsis;
    // biome-ignore lint/performance/useDomNodeTextContent: the line breaks and blanks of the markup are not shown
    const text = element.innerText;
    let clipped = text;
    let passes = 0;
    while (passes < mostPasses && checkElementOverflow(element)) {
      clipped = clip(clipped);
      element.textContent = clipped;
      passes++;
    }
    if (passes < mostPasses) return element;
    throw new Error(`Too many iterations,${text} string is too long for ellipsis clipping`);
  } catch (error) {
    console.error((error as Error).message);
  }
}
