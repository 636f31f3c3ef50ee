import { formatAccessibleDate } from "#core";

/**
 * What a row says aloud, piece by piece, each followed by ", ". An amount is one piece. Words that stand beside a
 * formatted value, as in "Usually $64", are read too.
 */
export function readAloud(row: Node): string {
  const text = (row.textContent ?? "").trim();
  if (!(row instanceof Element) || row.classList.contains("quorv-amount")) return text && `${text}, `;
  if (row.classList.contains("quorv-accessibility-no-read")) return "";
  return [...row.childNodes].map(readAloud).join("");
}

/** Puts dates into words for Hebrew screen readers, which would spell them out. */
export function speakDates(block: HTMLElement) {
  for (const date of block.querySelectorAll(".quorv-accessibility-wrapper > .quorv-accessibility-no-read")) {
    const spoken = formatAccessibleDate(date.textContent ?? "");
    if (spoken && date.nextElementSibling) date.nextElementSibling.textContent = spoken;
  }
}
