import { spokenRow, texts } from "#core";

/** The text of a row for screen readers: in most layouts all visible texts, in some its parts in another order. */
function describeRow(row: HTMLElement) {
  const textOf = (selector: string) => row.querySelector(selector)?.textContent ?? "";
  const name = textOf(".quorv-row-transaction");
  if (!name) return spokenRow(row).replace(/, $/, "");
  const amount = row.querySelector(".quorv-amount-container .quorv-amount")?.getAttribute("aria-label") ?? "";
  const date = textOf(".quorv-row-date .quorv-accessibility-read");
  return [name, date, textOf(".quorv-account-number"), amount].join(", ");
}

/** Makes each row one text for screen readers; the first and the last one say that the table begins and ends there. */
export function labelRows(rows: readonly HTMLElement[], start: string) {
  rows.forEach((row, index) => {
    const before = index === 0 ? start : "";
    const after = index === rows.length - 1 ? ` ,${texts.getText("accessibilityTableEnd")}` : "";
    row.setAttribute("role", "text");
    row.ariaLabel = `${before}, ${describeRow(row)}, ${after}`;
  });
}
