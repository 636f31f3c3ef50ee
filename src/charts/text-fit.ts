/** How wide a text is, in any unit. */
export type Measure = (text: string) => number;

let pen: CanvasRenderingContext2D | null | undefined;

/**
 * Measures texts as they are in the bold font of an element, in font sizes. The browser looks into the font alone, so the
 * page need not be laid out.
 */
export function measureIn(element: Element): Measure {
  const { fontFamily } = getComputedStyle(element);
  pen ??= document.createElement("canvas").getContext("2d");
  return (text) => {
    if (!pen) return 0.65 * text.length;
    pen.font = `700 100px ${fontFamily}`;
    return pen.measureText(text).width / 100;
  };
}

/** As much of a text as has room. */
export function cutText(text: string, room: number, measure: Measure) {
  if (measure(text) <= room) return text;
  let end = text.length - 1;
  while (end > 1 && measure(`${text.slice(0, end)}…`) > room) end--;
  return `${text.slice(0, end).trimEnd()}…`;
}

/** The lines of a text. A word that is too long for a line is cut. */
export function wrapText(text: string, room: number, measure: Measure) {
  const lines: string[] = [];
  for (const word of text.split(/\s+/)) {
    const longer = [lines[lines.length - 1], word].filter(Boolean).join(" ");
    if (lines.length > 0 && measure(longer) <= room) lines[lines.length - 1] = longer;
    else lines.push(cutText(word, room, measure));
  }
  return lines;
}
