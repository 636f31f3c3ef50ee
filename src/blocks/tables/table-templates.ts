/*
 * Draws the transaction layouts, most of them from data instead of markup of their own. A layout
 * is a list of cells, a cell is a list of lines, and a line pairs a class with the row field to
 * show; cellTable runs each row through that list. The layout for future payments is written out
 * by hand, because it uses blocks with a legend instead of table cells. The exported record is
 * completed by a loop while the module loads, so importers get it whole.
 */
import { html, markup, type Template, when } from "#core";
import { plainTable } from "./plain-table";
import { type ShownTable, type TableRow, tableFrame } from "./table-frame";

/** A line of a cell: its class, and the field of the row that it shows. */
type Line = readonly [className: string, field: string];

interface Cell {
  className?: string;
  role?: string;
  /**
   * Drawn as one span each, in this order.
   */
  lines: Line[];
}

const account: Line = ["quorv-td-first-row quorv-td-account-number", "accountNumber"];
const transaction: Line = ["quorv-td-transaction", "transaction"];
const date: Line = ["quorv-td-first-row quorv-td-date", "date"];
const amount: Line = ["quorv-td-amount-balance quorv-td-amount", "amount"];
/**
 * The title line reads balanceLabel, a text of the table and not of the row; cellTable copies it
 * into each row.
 */
const balance: Line[] = [
  ["quorv-td-first-row quorv-td-balance-title quorv-td-small", "balanceLabel"],
  ["quorv-td-amount-balance quorv-td-balance", "balance"],
];

const cell = (...lines: Line[]): Cell => ({ lines });
const atStart = (...lines: Line[]): Cell => ({ className: "quorv-leftAlign", lines });
const atEnd = (...lines: Line[]): Cell => ({ className: "quorv-rightAlign", lines });

/** The cells of a row, by the class of the table. */
const cellLayouts: Record<string, Cell[]> = {
  txlist1: [cell(account, transaction), atEnd(date, amount)],
  txlist2: [cell(["quorv-td-first-row quorv-td-transaction", "transaction"]), atEnd(date, amount)],
  txlist3: [cell(date), cell(account, transaction), atEnd(...balance)],
  txlist5: [
    cell(date),
    atStart(["quorv-td-first-row quorv-td-transaction quorv-td-small", "transaction"], amount),
    { ...atStart(...balance), role: "cell" },
  ],
  txlist6: [cell(["quorv-td-date", "date"]), cell(transaction), atEnd(amount)],
};

function cellMarkup(row: TableRow, { className, role, lines }: Cell) {
  // Each part brings its own leading space, so a cell without class and role is a bare td.
  const attributes = [
    when(className, (value) => html` class="${value}"`),
    when(role, (value) => html` role="${value}"`),
  ];
  const content = lines.map(([name, field]) => html`<span class="${name}">${markup(row[field])}</span>`);
  return html`<td${attributes}>${content}</td>`;
}

function cellTable(name: string, cells: Cell[], { rows, balanceLabel }: ShownTable) {
  const lines = rows?.map((row) => {
    // The label is spread after the row, so it replaces a field of the same name in the row. The
    // copy leaves the row itself unchanged.
    const shown = cells.map((each) => cellMarkup({ ...row, balanceLabel }, each));
    return html`<tr id="quorv-table-row-${row.id}">${shown}</tr>`;
  });
  return tableFrame(html`<table class="pstory-table pstory-table-${name}">${lines}</table>`);
}

/** Future payments: some have a date, others are only expected. */
const scheduledPayments = ({ rows, legendTexts }: ShownTable) =>
  tableFrame(html`
    ${when(legendTexts, (entries) => html`<div id="quorv-legend-wrapper">${entries.map(legendEntry)}</div>`)}
    <div class="pstory-table-type-2 pstory-table-txlist4">${rows?.map(scheduledPayment)}</div>`);

/**
 * This and scheduledPayment are declared below their use, which works because they are called when
 * a table is drawn, after the module has loaded.
 */
const legendEntry = (entry: { class: string; text: string }) => html`
  <div class="quorv-legend-container">
    <div class="quorv-legend-dot quorv-${entry.class}-dot"></div><span class="quorv-legend-text">${markup(entry.text)}</span>
  </div>`;

/**
 * The dot tests whether isScheduled is truthy, and the text "false" would pass that test.
 * TableBlock.readRow therefore matters here: it removes the field unless it reads "true", and adds
 * isAnticipated instead.
 */
const scheduledPayment = (row: TableRow) => html`
  <div id="quorv-table-row-${row.id}" class="quorv-table-row quorv-scheduled-${row.isScheduled}">
    <div class="quorv-large-legend-dot ${row.isScheduled ? "quorv-scheduled-dot" : "quorv-estimated-dot"} ${row.debitOrCredit}"></div>
    <div class="quorv-table-cell quorv-cell-1">
      <div class="quorv-transaction-title">${markup(row.transaction)}</div>
      <div class="quorv-transaction-date">${markup(row.isAnticipated)} ${markup(row.date)}</div>
    </div>
    <div class="quorv-table-cell quorv-cell-2">
      <div class="quorv-td-amount-balance quorv-td-amount">${markup(row.amount)}</div>
    </div>
  </div>`;

/**
 * The keys are the ids from getHtmlTemplateId with "pstory-block-" in front.
 */
export const tableTemplates: Record<string, Template> = {
  "pstory-block-table": plainTable,
  "pstory-block-table-quorv-txlist4": scheduledPayments,
};
// The name txlist3 becomes "pstory-block-table-quorv-txlist3", which TableBlockProduct picks for
// six columns if no class names a layout.
for (const [name, cells] of Object.entries(cellLayouts)) {
  tableTemplates[`pstory-block-table-quorv-${name}`] = (table) => cellTable(name, cells, table);
}
