/*
 * Holds the layouts that TransactionListBlock chooses by class: a list of transactions, a minimal
 * table, a single transaction as a bubble, and subscriptions. Each is a function from the prepared
 * layout to markup and changes nothing. The block puts the project's settings and the single
 * transaction into the layout beforehand. Settings that concern long names and amount colours are
 * not used in the markup; the block applies them to the finished elements after rendering.
 */
import { html, markup, type Template, when } from "#core";
import { contentFrame } from "#story";
import { type ShownTable, type TableRow, tableFrame } from "./table-frame";

/** The settings of a project for transactions. */
export interface ListSettings {
  /**
   * Also decides the class quorv-no-icons on both text columns.
   */
  showTransactionIcons: boolean;
  /** Names that are too long end in dots, cut within a word or only between words. */
  transactionMultiLineEllipsisMode: boolean;
  /**
   * Has an effect only together with transactionMultiLineEllipsisMode.
   */
  transactionMultiLineEllipsisClipLetters: boolean;
  differentAmountColors: boolean;
}

export interface ShownTransactionTable extends ShownTable {
  /** Absent in the table block, which can also draw the first of these layouts. */
  config?: ListSettings;
  /** The one transaction that a chat is about. */
  transactionData?: TableRow;
}

/**
 * Copes with a layout without rows, which gives an empty list, and without config, which counts as
 * icons switched off.
 */
function transactionRows({ rows = [], config }: ShownTransactionTable) {
  const lines = rows.map((row, index) => {
    // Both columns get the same classes. With icons off and no account number that is "
    // quorv-no-icons quorv-no-account-number"; the leading spaces separate them from the class
    // before.
    const missing = [
      when(!config?.showTransactionIcons, () => " quorv-no-icons"),
      when(!row.accountNumber, () => " quorv-no-account-number"),
    ];
    return html`
      <div id="quorv-table-row-${row.id}" class="quorv-table-row">
        ${when(config?.showTransactionIcons, () => categoryIcon(row))}
        <div class="quorv-col quorv-left-col${missing}">
          <div class="quorv-row quorv-upper-row quorv-row-transaction">${markup(row.transaction)}</div>
          <div class="quorv-row quorv-lower-row quorv-row-date">
            <div class="quorv-transaction-date">${markup(row.date)}</div>
            ${when(row.accountNumber, accountNumber)}
          </div>
        </div>
        <div class="quorv-col quorv-right-col${missing}">
          <div class="quorv-amount-container quorv-tx-${row.mode}"> ${markup(row.amount)}</div>
        </div>
      </div>
      ${when(index < rows.length - 1, () => html`<div class="quorv-transaction-tl1-separator"></div>`)}`;
  });
  // Made of div elements, so code that looks for a table element does not find this list; the
  // accessibility step also searches for .pstory-table for that reason.
  const body = html`<div class="pstory-table pstory-table-new-txlist1">${lines}</div>`;
  // Uses contentFrame directly, so this frame lacks the tabindex that tableFrame adds.
  return contentFrame("table", "quorv-tl1", body);
}

/**
 * The cash flow category is a fallback for a missing or empty category. The value serves as a
 * class name.
 */
const categoryIcon = ({ category, cashFlowCategory }: TableRow) => html`
  <div class="quorv-col quorv-left-icon"><div class="quorv-col-icon ${category || cashFlowCategory}"></div></div>`;

/**
 * Receives the number itself, since when passes on the value that it tested.
 */
const accountNumber = (number: string | number) => html`
  <div class="quorv-account-separator">| </div><div class="quorv-account-number">${markup(number)}</div>`;

/**
 * The class of the whole layout is repeated on each row. The cells are read by the names date,
 * amount and account.
 */
const minimalTable = ({ rows, class: className }: ShownTable) => {
  const lines = rows?.map(
    ({ date, amount, account }) => html`
      <tr class="${className}">
        <td role="cell" class="quorv-td-date">${markup(date)}</td>
        <td align="right" role="cell" class="quorv-td-amount-balance">${markup(amount)} </td>
        <td align="right" class="quorv-td-amount-balance" role="cell"> ${markup(account)}</td>
      </tr>`,
  );
  return tableFrame(html`<table class="pstory-table">${lines}</table>`);
};

/** The transaction of a chat, as a chat bubble. */
const feedbackTransaction = ({ transactionData: transaction = {} }: ShownTransactionTable) =>
  contentFrame(
    "table",
    "quorv-feedback",
    html`
      <div class="pstory-table pstory-table-feedback">
        <div class="quorv-feedback-transaction quorv-bubble" role="text">
          <div class="quorv-transaction-icon ${transaction.category}"></div>
          <div class="quorv-transaction-info">
            <div class="quorv-transaction-date">${markup(transaction.date)}</div>
            <div class="quorv-transaction-amount">${markup(transaction.amount)}</div>
            <div class="quorv-transaction-description">${markup(transaction.description)}</div>
          </div>
        </div>
      </div>`,
  );

/**
 * The label comes from TableBlock.addTexts, which sets it when the layout's class is exactly
 * "quorv-subscriptions". With a second class beside it, subscriptionTexts is undefined, hence the
 * optional access.
 */
function subscriptions({ rows, subscriptionTexts }: ShownTransactionTable) {
  const lines = rows?.map(
    (row) => html`
      <div class="quorv-table-row">
        <div class="quorv-col quorv-left-icon"><div class="quorv-col-icon ${row.icon}"></div></div>
        <div class="quorv-col quorv-left-col">
          <div class="quorv-row quorv-upper-row">${markup(row.device)}</div>
          <div class="quorv-row quorv-lower-row">
            <span class="quorv-last-payment">${subscriptionTexts?.lblLastPayment}</span> ${markup(row.date)}
          </div>
        </div>
        <div class="quorv-col quorv-right-col">
          <div class="quorv-amount-container"> ${markup(row.amount)}<span class="quorv-account-seperator">/</span> ${markup(row.cycle)}</div>
        </div>
      </div>`,
  );
  return tableFrame(html`<div class="pstory-table pstory-table-subscriptions">${lines}</div>`);
}

/**
 * The last three keys contain no quorv-txlist class, so TransactionListBlock reaches them through
 * the type "tranList", where the first class is the name: "minimal" leads to "table-minimal".
 */
export const transactionTableTemplates: Record<string, Template> = {
  "pstory-block-table-quorv-txlist1-new": transactionRows,
  "pstory-block-table-minimal": minimalTable,
  "pstory-block-table-quorv-feedback": feedbackTransaction,
  "pstory-block-table-quorv-subscriptions": subscriptions,
};
