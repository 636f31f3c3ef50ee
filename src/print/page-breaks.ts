/** Elements that take a smaller share of the page are not cut in two. */
const wholeShare = 1 / 3;
const lists = [
  ".pstory-block-table",
  ".pstory-block-entity-sub-transactions",
  ".pstory-block-pinGraph-chart",
  ".pstory-block-layout",
  ".pstory-block-hbox",
];
/** Pictures, charts and other blocks are only cut if they are higher than a page. Lists may always be cut. */
const wholeBlocks = `svg, img, .pstory-block-frame:not(${lists})`;
/** The tabs of blocks are headings too, but not the months below a chart. */
const headings = "h1, h2, h3, h4, h5, h6, [role='heading'], .quorv-tablist";

interface Piece {
  element: HTMLElement;
  /** Its original inline style, which `showOnly` restores. */
  display: string;
  top: number;
  bottom: number;
}

const hasText = ({ childNodes }: Element) =>
  [...childNodes].some((node) => node instanceof Text && node.data.trim());

/** Divides an element into pieces that should not be cut in two. A heading is kept with the piece after it. */
export function findPieces(copy: HTMLElement, pageHeight: number) {
  const pieces: (Piece & { isHeading: boolean })[] = [];
  const add = (element: HTMLElement) => {
    const { top, bottom, height } = element.getBoundingClientRect();
    const isHeading = element.matches(headings);
    const isSmall =
      height < pageHeight * wholeShare || (height <= pageHeight && element.matches(wholeBlocks));
    const isWhole = isHeading || !element.firstElementChild || hasText(element);
    // An element without a height may contain floating or positioned elements.
    if (!isWhole && (!height || !isSmall || endsWithHeading(element))) {
      for (const child of element.children) add(child as HTMLElement);
    } else if (height) {
      pieces.push({ element, display: element.style.display, top, bottom, isHeading });
    }
  };
  add(copy);
  for (const [i, next] of [...pieces.entries()].reverse()) {
    const heading = pieces[i - 1];
    if (heading?.isHeading && next.bottom - heading.top <= pageHeight) heading.bottom = next.bottom;
  }
  return pieces;
}

/** Does the text of an element end with a heading? */
function endsWithHeading(element: Element) {
  const [last] = [...element.querySelectorAll(headings)].slice(-1);
  return last !== undefined && textOf(element).endsWith(textOf(last));
}

const textOf = ({ textContent }: Element) => (textContent ?? "").trim();

/** The height at which a page should end: `lowest`, or above the pieces that this would cut in two. */
export function findEnd(pieces: readonly Piece[], start: number, lowest: number): number {
  const cut = pieces.filter(({ top, bottom }) => top > start && top < lowest && bottom > lowest + 0.5);
  return cut.length > 0 ? findEnd(pieces, start, Math.min(...cut.map(({ top }) => top))) : lowest;
}

/**
 * Hides all pieces that are not on a page, so that only one page of a long story is drawn at a time. Returns the distance
 * by which the shown pieces have moved up.
 */
export function showOnly(pieces: readonly Piece[], start: number, end: number) {
  const isShown = ({ top, bottom }: Piece) => top < end && bottom > start;
  for (const piece of pieces) {
    // The widths of the columns of a table depend on all its rows.
    if (piece.element.localName === "tr") continue;
    piece.element.style.display = isShown(piece) ? piece.display : "none";
  }
  const first = pieces.find(isShown);
  return first ? first.top - first.element.getBoundingClientRect().top : 0;
}
