import { html, markup } from "#core";
import { inDrawingOrder } from "./months";
import type { ColumnChartLayout } from "./processor";

/** A line across the months: a budget, or the usual amount. */
export interface LineAcross {
  label: string;
  /** One amount for each month, in drawing order */
  amounts: number[];
}

/** The lines of a story. A line without an amount for each month can't be drawn. */
export function readLinesAcross({ benchmarkLines = [] }: ColumnChartLayout) {
  const budgets = benchmarkLines.map(({ label, benchmarks }): LineAcross => {
    const amounts = benchmarks.map(({ value }) => value);
    return { label, amounts: inDrawingOrder(amounts) };
  });
  return budgets.filter(({ amounts }) => amounts.length > 0 && amounts.every(Number.isFinite));
}

export const isFlat = ({ amounts }: LineAcross) => amounts.every((amount) => amount === amounts[0]);

/** A budget with its distance from the upper edge of the columns for every month, in px */
export interface ShownLine {
  label: string;
  tops: number[];
}

/** The height of a line in the middle of the chart */
export function middleHeight({ tops }: ShownLine) {
  const last = tops.length - 1;
  return ((tops[Math.floor(last / 2)] ?? 0) + (tops[Math.ceil(last / 2)] ?? 0)) / 2;
}

interface FlatLine {
  label?: string;
  numOfBars: number;
}

/** A line with the same height for all months. Scripts set that height on the element around line and name. */
export const flatLine = ({ label, numOfBars }: FlatLine) => html`
  <div class="quorv-bar-benchmark-container" data-val="${numOfBars}">
    <div class="quorv-bar-benchmark-line">
      <div class="quorv-benchmark-line"></div>
      <div class="quorv-benchmark-label">${markup(label)}</div>
      <div class="quorv-benchmark-line"></div>
    </div>
  </div>`;

/**
 * Lines from one edge to the other, through the middle of each month, with their names on them. The drawing is as many
 * units wide as there are months.
 */
export const drawLines = (lines: readonly ShownLine[], width: number, height: number) => html`
  <svg class="quorv-svg-chart-container" viewBox="0 0 ${width} ${height}" height="${height}" preserveAspectRatio="none">
    <g class="quorv-svg-container-group"><g class="benchmarkLines">${lines.map(({ tops }) => {
      const points = tops.map((top, i) => `${i + 0.5},${top}`).join("L");
      return html`<g name="line"><path class="quorv-line" d="M0,${tops[0]}L${points}H${width}"/></g>`;
    })}</g></g>
  </svg>
  ${lines.map(({ label }) => html`<label class="quorv-bar-budget-label">${markup(label)}</label>`)}`;
