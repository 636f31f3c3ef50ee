import { readAloud, texts } from "#core";

/** What a row says aloud: in most layouts all that it shows, in some its parts in an order of their own. */
function wordsOf(row: HTMLElement) {
  const textOf = (selector: string) => row.querySelector(selector)?.textContent ?? "";
  const name = textOf(".quorv-row-transaction");
  if (!name) return readAloud(row).replace(/, $/, "");
  const amount = row.querySelector(".quorv-amount-container .quorv-amount")?.getAttribute("aria-label") ?? "";
  const date = textOf(".quorv-row-date .quorv-accessibility-read");
  return [name, date, textOf(".quorv-account-number"), amount].join(", ");
}

/** Makes each row one text for screen readers; the first and the last one say where the table begins and ends. */
export function labelRows(rows: readonly HTMLElement[], start: string) {
  rows.forEach((row, index) => {
    const before = index === 0 ? start : "";
    const after = index === rows.length - 1 ? ` ,${texts.getText("accessibilityTableEnd")}` : "";
    row.setAttribute("role", "text");
    row.ariaLabel = `${before}, ${wordsOf(row)}, ${after}`;
  });
}
