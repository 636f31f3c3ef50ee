import type { Measure } from "./chart-room";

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
