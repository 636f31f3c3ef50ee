/*
 * Extends the shared markup of transaction lists with a tag and an editing button, and draws
 * feedback transactions separately as bubbles. The shared templates receive the additions as
 * callbacks, which read the options of the list anew for each row. The feedback template comes
 * last in the object, so it would win over a shared one with the same id.
 */
import { type ListAdditions, transactionListTemplates } from "#blocks";
import { html, markup, type PictureFolder, pictureAddress, when } from "#core";
import type { TransactionRow } from "#processing";

/** The customer's own tag and the button that opens the transaction, in the rows of a list. Options turn them on. */
const additions: ListAdditions = {
  // The leading space separates this class from the one it follows.
  classes: ({ configObject: { configOptions } }) =>
    when(
      configOptions.displayUserTag || configOptions.transactionEnrichmentModal,
      () => " quorv-transaction-enrichment",
    ),

  // `when` passes on the tested value, here the tag. A null or empty tag therefore leaves out the
  // whole line, including its icon.
  note: ({ txTag }, { configObject }) =>
    when(
      configObject.configOptions.displayUserTag && txTag,
      (tag) => html`
        <div class="quorv-tx-bottom-row">
          <div class="quorv-tx-tag-container">
            <div class="quorv-tx-tag-icon"></div>
            <div class="quorv-tx-tag quorv-accessibility-no-read">${markup(tag)}</div>
          </div>
        </div>`,
    ),

  // The wrapper is drawn even without a button. The editor later searches it for the icon of the
  // row, and compares `data-id` with `String(txId)` to find the transaction.
  complete: (shown, { txId }, { configObject }) => html`
    <div class="quorv-table-row-wrapper">
      ${shown}
      ${when(
        configObject.configOptions.transactionEnrichmentModal,
        () => html`
          <div class="quorv-tx-col quorv-tx-col-enrichment">
            <div class="quorv-tx-enrichment-btn" data-id="${txId}" role="button"></div>
          </div>`,
      )}
    </div>`,
};

/** Lists and single transactions of this build. The single ones are only used by skins of hosts. */
export const enrichedListTemplates = {
  ...transactionListTemplates(additions),
  "pstory-block-feedback-transaction": feedbackTransactions,
};

interface FeedbackTransactions extends PictureFolder {
  tableObject: TransactionRow[];
}

/** Transactions as chat bubbles. */
function feedbackTransactions({ tableObject, ...folder }: FeedbackTransactions) {
  // All fields except the rows end up in `folder`, which locates the icons.
  const bubble = ({ txIcon, txDate, txAmount, txName }: TransactionRow) => html`
    <div class="quorv-feedback-transaction quorv-bubble" role="text">
      <img class="quorv-transaction-icon quorv-asset-loading" src="${pictureAddress(folder, txIcon)}" alt="">
      <div class="quorv-transaction-info">
        <div class="quorv-transaction-date">${markup(txDate)}</div>
        <div class="quorv-transaction-amount">${markup(txAmount)}</div>
        <div class="quorv-transaction-description">${markup(txName)}</div>
      </div>
    </div>`;
  return html`
    <div class="pstory-block-frame pstory-block-table quorv-feedback">
      <div class="pstory-block-container">
        <div class="pstory-block-content">
          <div class="pstory-table pstory-table-feedback">${tableObject.map(bubble)}</div>
        </div>
      </div>
    </div>`;
}
