import { html, type Markup, type MarkupValue, markup, type Template, when } from "#core";
import type { TransactionListConfiguration, TransactionListLayout, TransactionRow } from "#processing";
import type { MarkupOptions } from "#story";
import { iconAddress } from "./icons";

export interface ShownTransactions extends TransactionListLayout {
  configObject: TransactionListConfiguration;
  tableObject: TransactionRow[];
  baseUrl?: string;
  localBaseUrl?: string;
  /** The list shows tags, or its transactions can be opened. */
  transactionEnrichment?: boolean;
}

/** What rows have besides name, date, account and amount. */
interface RowParts {
  dateComment?: boolean;
  amountComment?: boolean;
  /** The customer's own tag, and a button that opens the transaction. The list's options switch them on. */
  enrichment?: boolean;
}

const subTypes: Record<string, RowParts> = {
  basic: {},
  amountComment: { amountComment: true },
  dateComment: { dateComment: true },
  dateAndAmountComment: { dateComment: true, amountComment: true },
};

/** The list in all its sub-types. */
export function transactionListTemplates({ transactionEnrichment }: MarkupOptions): Record<string, Template> {
  const templates = Object.entries(subTypes).map(([subType, comments]) => [
    `pstory-block-tl1-${subType}`,
    (list: ShownTransactions) => transactionList(list, { ...comments, enrichment: transactionEnrichment }),
  ]);
  return Object.fromEntries(templates);
}

function transactionList(list: ShownTransactions, parts: RowParts) {
  const enriched = when(
    parts.enrichment && list.transactionEnrichment,
    () => " quorv-transaction-enrichment",
  );
  const rows = list.tableObject.map((row, index) => {
    const shown = transaction(row, index, list, parts);
    return parts.enrichment ? withButton(shown, row, list) : shown;
  });
  return html`
    <div class="pstory-block-frame pstory-block-table quorv-tl1 quorv-tl1-${list.subType}${enriched}">
      <div class="pstory-block-container"><div class="pstory-block-content">${rows}</div></div>
    </div>`;
}

const transaction = (row: TransactionRow, index: number, list: ShownTransactions, parts: RowParts) => html`
  <div id="quorv-table-row-${row.txId}" class="quorv-tx-container" role="text">
    <div class="quorv-tx-col quorv-tx-col-icon quorv-tx-col-with-${row.txIcon}">
      <img class="quorv-tx-icon quorv-asset-loading" src="${iconAddress(list.baseUrl, row)}" data-asset-index="${index}" alt="">
    </div>
    <div class="quorv-tx-info-container">
      <div class="quorv-tx-col quorv-tx-col-description">
        <div class="quorv-tx-top-row"><div class="quorv-tx-name">${markup(row.txName)}</div></div>
        <div class="quorv-tx-middle-row"><div class="quorv-tx-date">${markup(row.txDate)}</div>${when(row.txShowAccount, () => account(row))}</div>
        ${lowerRow(row, list, parts)}
      </div>
      <div class="quorv-tx-col ${parts.amountComment ? "quorv-tx-amount-col" : "quorv-tx-col-amount"}">
        <span class="quorv-tx-amount${when(row.txShowAmountColors, () => html` quorv-${row.txMode}`)}">${markup(row.txAmount)}</span>
        ${when(parts.amountComment, () => html`<span class="quorv-tx-amount-comment">${markup(row.txAmountComment)}</span>`)}
      </div>
    </div>
  </div>`;

/** Where a transaction has no account, nothing parts it from the date. */
const account = ({ txSeparator, txAccountName }: TransactionRow) =>
  html`<span class="quorv-separator">${when(txAccountName, () => markup(txSeparator))}</span><span class="quorv-tx-account-name">${markup(txAccountName)}</span>`;

function lowerRow(row: TransactionRow, { configObject }: ShownTransactions, parts: RowParts): MarkupValue {
  const tag = when(parts.enrichment && configObject.configOptions.displayUserTag && row.txTag, tagRow);
  if (!parts.dateComment) return tag;
  return html`
    <div class="quorv-tx-bottom-row"><div class="quorv-tx-date-comment">${markup(row.txDateComment)}</div>${tag}</div>`;
}

const tagRow = (tag: unknown) => html`
  <div class="quorv-tx-bottom-row">
    <div class="quorv-tx-tag-container">
      <div class="quorv-tx-tag-icon"></div>
      <div class="quorv-tx-tag quorv-accessibility-no-read">${markup(tag)}</div>
    </div>
  </div>`;

const withButton = (shown: Markup, { txId }: TransactionRow, { configObject }: ShownTransactions) => html`
  <div class="quorv-table-row-wrapper">
    ${shown}
    ${when(
      configObject.configOptions.transactionEnrichmentModal,
      () => html`
        <div class="quorv-tx-col quorv-tx-col-enrichment">
          <div class="quorv-tx-enrichment-btn" data-id="${txId}" role="button"></div>
        </div>`,
    )}
  </div>`;
