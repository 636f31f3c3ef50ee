import { html, type MarkupValue } from "#core";

/** Rows of a list of pins. Style sheets of hosts depend on the separators between them. */
export const pinRows = (rows: readonly MarkupValue[], list = "quorv-pinGraph-container") => html`
  <div class="${list}">${rows.map(
    (row) => html`<div class="quorv-pinGraph-raw">${row}</div><div aria-hidden="true"></div>`,
  )}</div>`;

/** How long the bars of amounts are, in per cent of the longest they may be. Money out is as long as money in. */
export function pinLengths(values: readonly (number | null | undefined)[], longest: number) {
  const amounts = values.map((value) => Math.abs(value ?? 0));
  const largest = Math.max(...amounts) || 1;
  return amounts.map((amount) => (longest * amount) / largest);
}

/** Sets the lengths of the bars in an element, in page order, without measuring anything. */
export function setPinLengths(
  container: Element,
  lengths: readonly number[],
  side: "width" | "height" = "width",
) {
  for (const [i, { style }] of container.querySelectorAll<HTMLElement>(".quorv-pinGraph-bar").entries()) {
    // All bars grow at the same speed towards the full length, and each stops at its own.
    for (const property of [side, `max-${side}`]) style.setProperty(property, `${lengths[i]}%`);
  }
}
