import { html, type MarkupValue, when } from "#core";
import type { Column, ColumnValue } from "./column-geometry";

export interface ColumnBar extends ColumnValue {
  category?: unknown;
  /** The name of the series that the column belongs to. */
  mode?: unknown;
  indicatorDisplay?: boolean;
  selected?: boolean;
}

/** The columns of one month: one, or one for each series. */
export interface BarGroup<Entry extends ColumnBar = ColumnBar> {
  isChosen: boolean;
  bars: readonly Entry[];
}

export interface ColumnsOptions {
  /** Columns of several series are side by side, also those of money out. */
  hasSeries: boolean;
  /** How the marks in the columns are drawn. */
  indicatorType: string;
  /** What is shown above a column or a group of columns. */
  above?: (position: number) => MarkupValue;
}

/** Reads the series of layout data. The first group marked as selected is chosen, else the last one. */
export function groupBars<Entry extends ColumnBar>(series: readonly (Entry | Entry[])[]): BarGroup<Entry>[] {
  const groups = series.map((entry) => [entry].flat() as Entry[]);
  const marked = groups.findIndex((bars) => bars.some(({ selected }) => selected));
  const chosen = marked < 0 ? groups.length - 1 : marked;
  return groups.map((bars, i) => ({ bars, isChosen: i === chosen }));
}

/** The values of the columns, in page order. */
export const columnValues = (groups: readonly BarGroup[], hasSeries: boolean) =>
  groups.flatMap(({ bars }) =>
    bars.map((bar): ColumnValue => (hasSeries ? { ...bar, value: Math.abs(bar.value ?? 0) } : bar)),
  );

const column = ({ category, indicatorDisplay }: ColumnBar, isChosen: boolean, options: ColumnsOptions) => {
  const name = html` pstory-category="${String(category ?? "")}"`;
  const state = when(isChosen && !options.hasSeries, () => html` aria-selected="true"`);
  const filler = when(isChosen, () => html`<div class="quorv-animated-bar"></div>`);
  const mark = when(indicatorDisplay, () => {
    const kind = when(isChosen && !options.hasSeries, () => " quorv-selected-indicator");
    return html`<div class="quorv-bar quorv-indicator quorv-indicator-type-${options.indicatorType}${kind}"${name}></div>`;
  });
  return html`<div class="quorv-bar${when(isChosen, () => " quorv-selected")}"${state}${name}>${filler}</div>${mark}`;
};

const group = ({ bars, isChosen }: BarGroup, above: MarkupValue, options: ColumnsOptions) => {
  const draw = (bar: ColumnBar) => column(bar, isChosen, options);
  if (!options.hasSeries)
    return html`<div class="quorv-bar-wrapper quorv-simple-bar">${above}${bars.map(draw)}</div>`;
  const series = bars.map((bar) => {
    const mode = String(bar.mode ?? "").toLowerCase();
    return html`<div class="quorv-bar-wrapper quorv-${mode}">${draw(bar)}</div>`;
  });
  return html`<div class="quorv-series-wrapper">${above}<div class="quorv-series">${series}</div></div>`;
};

/**
 * A row of columns without sizes: those come from `setColumnSizes`. Screen readers skip it: the months beside the chart,
 * or the texts of its card, have the same content.
 */
export const columns = (groups: readonly BarGroup[], options: ColumnsOptions) => html`
  <div class="quorv-bars-wrapper" aria-hidden="true">${groups.map((each, i) => group(each, options.above?.(i), options))}</div>`;

/** Sets height and offset of the columns in an element, in page order, without measuring anything. */
export function setColumnSizes(container: Element, columns: readonly Column[], height: number) {
  const row = container.querySelector<HTMLElement>(".quorv-bars-wrapper");
  if (!row) return;
  row.style.height = `${height}px`;
  const bars = row.querySelectorAll<HTMLElement>(".quorv-bar-wrapper");
  for (const [i, column] of columns.entries()) {
    const bar = bars[i];
    if (!bar) return;
    bar.style.height = `${column.height}px`;
    bar.style.top = `${column.top}px`;
    if (column.isNegative) bar.classList.add("quorv-negative-bar");
    if (column.indicator) setMarkSize(bar, column);
  }
}

function setMarkSize(bar: Element, { indicator, isNegative }: Column) {
  const mark = bar.querySelector<HTMLElement>(".quorv-indicator");
  if (!mark || !indicator) return;
  mark.style.height = `${indicator.height}px`;
  mark.classList.add(`${isNegative ? "negative-" : ""}${indicator.isAtEnd ? "top" : "bottom"}-bar`);
  mark.classList.toggle("quorv-indicator-full", indicator.isFull);
}
