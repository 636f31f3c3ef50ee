import { html, type Markup, type MarkupValue, markup, type Template, when } from "#core";
import type { TransactionRow } from "#processing";
import { contentFrame } from "#story";
import type { TransactionListLayout } from "../tables/processor";
import { iconAddress, type ListWithIcons } from "./icons";

export interface ShownTransactions extends TransactionListLayout, ListWithIcons {}

/** What sub-types show in addition to name, date, account and amount. */
interface Comments {
  dateComment?: boolean;
  amountComment?: boolean;
}

/** What another family of blocks adds to lists. */
export interface ListAdditions {
  /** More classes of the list's frame, each after a blank. */
  classes?(list: ShownTransactions): MarkupValue;
  /** A note below the date of a row, beside its comment if it has one. */
  note?(row: TransactionRow, list: ShownTransactions): MarkupValue;
  /** Adds elements beside the row. */
  complete?(shown: Markup, row: TransactionRow, list: ShownTransactions): Markup;
}

const subTypes: Record<string, Comments> = {
  basic: {},
  amountComment: { amountComment: true },
  dateComment: { dateComment: true },
  dateAndAmountComment: { dateComment: true, amountComment: true },
};

/** The versions by what their template ids begin with. */
const versions = { tl1: transactionList };

/** The lists in all their sub-types. */
export function transactionListTemplates(additions: ListAdditions = {}): Record<string, Template> {
  const templates = Object.entries(versions).flatMap(([version, draw]) =>
    Object.entries(subTypes).map(([subType, comments]) => [
      `pstory-block-${version}-${subType}`,
      (list: ShownTransactions) => draw(list, comments, additions),
    ]),
  );
  return Object.fromEntries(templates);
}

function transactionList(list: ShownTransactions, comments: Comments, additions: ListAdditions) {
  const rows = list.tableObject.map((row, index) => {
    const shown = transaction(row, index, list, comments, additions.note?.(row, list));
    return additions.complete?.(shown, row, list) ?? shown;
  });
  return contentFrame("table", html`quorv-tl1 quorv-tl1-${list.subType}${additions.classes?.(list)}`, rows);
}

const transaction = (
  row: TransactionRow,
  index: number,
  list: ShownTransactions,
  { dateComment, amountComment }: Comments,
  note: MarkupValue,
) => html`
  <div id="quorv-table-row-${row.txId}" class="quorv-tx-container" role="text">
    <div class="quorv-tx-col quorv-tx-col-icon quorv-tx-col-with-${row.txIcon}">
      <img class="quorv-tx-icon quorv-asset-loading" src="${iconAddress(list.baseUrl, row)}" data-asset-index="${index}" alt="">
    </div>
    <div class="quorv-tx-info-container">
      <div class="quorv-tx-col quorv-tx-col-description">
        <div class="quorv-tx-top-row"><div class="quorv-tx-name">${markup(row.txName)}</div></div>
        <div class="quorv-tx-middle-row"><div class="quorv-tx-date">${markup(row.txDate)}</div>${when(row.txShowAccount, () => account(row))}</div>
        ${when(
          dateComment,
          () => commentRow(row, note),
          () => note,
        )}
      </div>
      <div class="quorv-tx-col ${amountComment ? "quorv-tx-amount-col" : "quorv-tx-col-amount"}">
        <span class="quorv-tx-amount${when(row.txShowAmountColors, () => html` quorv-${row.txMode}`)}">${markup(row.txAmount)}</span>
        ${when(amountComment, () => html`<span class="quorv-tx-amount-comment">${markup(row.txAmountComment)}</span>`)}
      </div>
    </div>
  </div>`;

/** Without an account there is no separator after the date. */
const account = ({ txSeparator, txAccountName }: TransactionRow) =>
  html`<span class="quorv-separator">${when(txAccountName, () => markup(txSeparator))}</span><span class="quorv-tx-account-name">${markup(txAccountName)}</span>`;

const commentRow = ({ txDateComment }: TransactionRow, note: MarkupValue) => html`
  <div class="quorv-tx-bottom-row"><div class="quorv-tx-date-comment">${markup(txDateComment)}</div>${note}</div>`;
