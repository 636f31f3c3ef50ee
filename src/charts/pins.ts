import { html, type MarkupValue } from "#core";

/** Rows of a list of pins. Style sheets of hosts count on what stands between them. */
export const pinRows = (rows: readonly MarkupValue[]) => html`
  <div class="quorv-pinGraph-container">${rows.map(
    (row) => html`<div class="quorv-pinGraph-raw">${row}</div><div aria-hidden="true"></div>`,
  )}</div>`;

/** How long lying bars are, in per cent of their row. Money out is as long as money in. */
export function pinLengths(values: readonly (number | null | undefined)[], longest: number) {
  const amounts = values.map((value) => Math.abs(value ?? 0));
  const largest = Math.max(...amounts) || 1;
  return amounts.map((amount) => (longest * amount) / largest);
}

/** Gives the bars in an element their lengths, in the order in which they stand. Nothing is read from the page. */
export function placePins(place: Element, lengths: readonly number[]) {
  for (const [i, bar] of place.querySelectorAll<HTMLElement>(".quorv-pinGraph-bar").entries()) {
    const width = `${lengths[i]}%`;
    // In motion all bars grow towards the full width, at one speed, and each ends at its own.
    Object.assign(bar.style, { width, maxWidth: width });
  }
}
