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
