import { type ListAdditions, transactionListTemplates } from "#blocks";
import { html, markup, when } from "#core";

/** Lists whose rows have the customer's own tag, and a button that opens the transaction. Options switch them on. */
const additions: ListAdditions = {
  classes: ({ configObject: { configOptions } }) =>
    when(
      configOptions.displayUserTag || configOptions.transactionEnrichmentModal,
      () => " quorv-transaction-enrichment",
    ),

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

export const enrichedListTemplates = transactionListTemplates(additions);
