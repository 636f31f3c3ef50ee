const ellipsis = "...";
/** The limit for shortening a text: each step makes the browser lay it out again. */
const maxSteps = 150;

/** One pixel more does not count: sizes in em are rounded. */
export const checkElementOverflow = (element: HTMLElement) => element.scrollHeight > element.offsetHeight + 1;

/** Removes the last word with its "...", and adds "..." to the new last word. */
export function clipWordAddEllipsis<T>(value: T) {
  if (typeof value !== "string") return value;
  const words = value.split(" ").slice(0, -1);
  return words.length > 0 ? words.join(" ") + ellipsis : "";
}

/** Removes the last letter before the "...", and a space that would be left there. */
export function clipLetterAddEllipsis<T>(value: T) {
  return typeof value === "string" ? value.slice(0, -4).replace(/ $/, "") + ellipsis : value;
}

/**
 * Shortens the text of an element until it fits, letter by letter or word by word. If it does not fit after all steps,
 * an error is logged.
 */
export function generateEllipsisString(element: HTMLElement, byLetter?: unknown) {
  try {
    if (!checkElementOverflow(element)) return element;
    const clip = byLetter === true ? clipLetterAddEllipsis : clipWordAddEllipsis;
    // biome-ignore lint/performance/useDomNodeTextContent: the line breaks and blanks of the markup are not shown
    const text = element.innerText;
    let clipped = text;
    let steps = 0;
    while (steps < maxSteps && checkElementOverflow(element)) {
      clipped = clip(clipped);
      element.textContent = clipped;
      steps++;
    }
    if (steps < maxSteps) return element;
    throw new Error(`Too many iterations,${text} string is too long for ellipsis clipping`);
  } catch (error) {
    console.error((error as Error).message);
  }
}
