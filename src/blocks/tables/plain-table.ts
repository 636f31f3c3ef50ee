/*
 * Draws a table by the position of its columns, without knowing their names. One pair of
 * functions, for heads and for cells, is picked by the number of columns, and every row goes
 * through the same pair, so heads and cells keep the same two-column form. While the data is
 * loading, one line of text replaces both.
 */
import { html, type MarkupValue, markup, when } from "#core";
import { type ShownTable, type TableRow, tableFrame } from "./table-frame";

interface PlainTable extends ShownTable {
  future?: boolean;
  twoCols?: boolean;
  fourCols?: boolean;
  showHeaders?: boolean;
  /**
   * In the stacked form two of these become heads: the second and fourth of four columns, or the
   * second and third of three.
   */
  displayedCols?: string[];
}

/** Any other table: its first columns, in their order. */
export function plainTable(table: PlainTable) {
  // An explicit twoCols wins, even false; without it, exactly two cols decide.
  const { future, loadingText, rows, showHeaders, cols, twoCols = cols?.length === 2 } = table;
  const [head, row] = twoCols ? [twoHeads, twoCells] : [stackedHeads, stackedCells];
  const lines = future
    ? html`<tr><td class="quorv-loading-table">${loadingText}</td></tr>`
    : [
        when(showHeaders, () => html`<tr>${head(table)}</tr>`),
        rows?.map((cells) => html`<tr>${row(cells, table)}</tr>`),
      ];
  return tableFrame(html`<table class="pstory-table">${lines}</table>`);
}

const twoHeads = ({ displayedCols }: PlainTable): MarkupValue =>
  displayedCols?.map((name) => html`<th role="cell">${markup(name)}</th>`);

function twoCells(row: TableRow) {
  // Takes the cells in the order of the row's keys; further cells are dropped.
  const [first, second] = Object.values(row);
  return html`
    <td class="quorv-td-first" role="cell">${markup(first)}</td>
    <td align="right"><span class="quorv-td-second" role="cell">${markup(second)}</span></td>`;
}

/** Three or four columns are drawn as two, with two lines each. */
const stackedHeads = ({ displayedCols = [], fourCols }: PlainTable) => html`
  <th role="cell">${displayedCols[1]}</th>
  <th align="right" role="cell">${displayedCols[fourCols ? 3 : 2]}</th>`;

function stackedCells(row: TableRow, { fourCols }: PlainTable) {
  // With three columns the fourth value is undefined and its line is left out, as fourCols is not
  // set.
  const [date, first, second, last] = Object.values(row);
  return html`
    <td><span class="quorv-td-date" role="cell">${markup(date)}</span><span class="quorv-td-first" role="cell">${markup(first)}</span></td>
    <td align="right"><span class="quorv-td-second" role="cell">${markup(second)}</span>${when(
      fourCols,
      () => html`<span class="quorv-td-last" role="cell">${markup(last)}</span>`,
    )}</td>`;
}
