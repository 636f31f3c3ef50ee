/*
 * Shows a short table of transactions in a card, or a single line of text while they are loading.
 * The rows of the block are converted before it is drawn, the templates then write them as two
 * columns, and theme classes are added to the finished elements.
 */
import { addThemeClass, html, markup, when } from "#core";
import type { CardBlock } from "../card-context";
import { readTransactions } from "../transaction-table";
import { Block } from "./block";

/** A short list of transactions. */
export class Transactions extends Block {
  override getHtmlTemplateId() {
    return "tranList";
  }

  /**
   * Has to be asked before `beforeRender`, as it looks for rows that are still arrays. A block
   * that is loading counts as filled even without rows.
   */
  override isEmpty({ rows, future }: CardBlock) {
    return !rows?.some(Array.isArray) && !future;
  }

  override beforeRender(el: HTMLElement, block: CardBlock) {
    super.beforeRender(el, block);
    // Written into the given block itself, because `render` later gets the same object.
    Object.assign(block, { rows: readTransactions(block) });
  }

  override afterRender() {
    const find = (selector: string) => this.frameEl?.querySelectorAll(selector) ?? [];
    addThemeClass(find(".quorv-upper-row"), "brandColor");
    addThemeClass(find(".quorv-lower-row, .quorv-amount-container"), "headerColor");
  }
}

interface ShownTransactions {
  /** The transactions are still loading. */
  future?: boolean;
  texts?: { loading?: string };
  rows?: { transaction?: string; date?: string; amount?: string; accountNumber?: string }[];
}

/**
 * `future` takes precedence: rows that are already there are not shown while it is set.
 */
export const transactionList = ({ future, texts, rows }: ShownTransactions) => html`
  <div class="pstory-block-frame pstory-block-table">
    <div class="pstory-block-container">
      <div class="pstory-block-content" tabindex="-1">
        <div class="pstory-table pstory-table-new-txlist1">${future ? loadingRow(texts?.loading) : rows?.map(transactionRow)}</div>
      </div>
    </div>
  </div>`;

const loadingRow = (text?: string) => html`
  <div class="quorv-table-row"><div class="quorv-loading-tbl"><span>${text}</span></div></div>`;

type ShownTransaction = NonNullable<ShownTransactions["rows"]>[number];

/**
 * The separator needs both neighbours: a date without an account number stands alone, and so does
 * a number without a date.
 */
const transactionRow = ({ transaction, date, amount, accountNumber }: ShownTransaction) => html`
  <div class="quorv-table-row">
    <div class="quorv-col quorv-left-col">
      <div class="quorv-row quorv-upper-row">${markup(transaction)}</div>
      <div class="quorv-row quorv-lower-row">${markup(date)}${when(date && accountNumber, () => separator)}${when(accountNumber, account)}</div>
    </div>
    <div class="quorv-col quorv-right-col"><div class="quorv-amount-container"> ${markup(amount)}</div></div>
  </div>`;

/**
 * Built once when the module loads, and shared by the rows.
 */
const separator = html` <span class="quorv-account-seperator">|</span> `;
const account = (number: string) => html`<span class="quorv-account-number">${markup(number)}</span>`;
