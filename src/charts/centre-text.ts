import { shownText } from "./svg-label";

/** The lines of the text in a ring. An element that is not closed in its line, such as bold, continues in the next. */
export function splitCentreText(text = "") {
  let open: string[] = [];
  return (text ? text.split(/<\/?br>/) : []).map((part) => {
    const line = open.join("") + part;
    open = [];
    for (const [tag, isEnd] of line.matchAll(/<(\/?)\w[^>]*>/g)) {
      if (isEnd) open.pop();
      else open.push(tag);
    }
    return line;
  });
}

/** The font size at which a line fits into the middle of a ring. */
export const fontSizeInRing = (line: string, width: number) =>
  width / (0.6 * Math.max(1, shownText(line).length));
