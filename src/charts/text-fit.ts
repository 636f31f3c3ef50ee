import type { Measure } from "./text-style";

/** Cuts a text that is wider than this, and adds "…". */
export function cutText(text: string, maxWidth: number, measure: Measure) {
  if (measure(text) <= maxWidth) return text;
  let end = text.length - 1;
  while (end > 1 && measure(`${text.slice(0, end)}…`) > maxWidth) end--;
  return `${text.slice(0, end).trimEnd()}…`;
}

/** The lines of a text. A word that is too long for a line is cut. */
export function wrapText(text: string, maxWidth: number, measure: Measure) {
  const lines: string[] = [];
  for (const word of text.split(/\s+/)) {
    const longer = [lines[lines.length - 1], word].filter(Boolean).join(" ");
    if (lines.length > 0 && measure(longer) <= maxWidth) lines[lines.length - 1] = longer;
    else lines.push(cutText(word, maxWidth, measure));
  }
  return lines;
}
