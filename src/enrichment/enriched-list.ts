import { type ShownTransactions, TransactionsListBlock } from "#blocks";
import { isOn, mergeLayers, onPress, quorvane, texts } from "#core";
import type { TransactionListConfiguration } from "#processing";
import { Story } from "#story";
import { findEditor } from "./editor-blocks";
import { editTransaction } from "./transaction-editor";

/** The default options of these lists. A block's own configuration overrides them. */
const describeEnrichment = (subType?: string) => ({
  configOptions: {
    /** Each row has a button that opens the editor. */
    transactionEnrichmentModal: isOn(quorvane.config.enableTransactionModal),
    displayUserTag: true,
    /** The id of the editor among the modals of the story. */
    modal: "transactionModal",
  },
  dataSourceMap: {
    txDescription: "description",
    txTag: subType === "amountComment" ? "userTag2" : "userTag",
    txCategoryDescription: "categoryDescription",
    txCategoryId: "category",
    txDevice: "device",
  },
});

/** A list of transactions with the customer's own tags. Each transaction can be corrected. */
export class EnrichedList extends TransactionsListBlock {
  protected override readonly besideIcons = ".quorv-tx-name, .quorv-tx-info-container";

  override beforeRender(el: HTMLElement, layout: ShownTransactions) {
    if (layout.subType !== "feedback") {
      const added = describeEnrichment(layout.subType);
      layout.configObject = mergeLayers<TransactionListConfiguration>(null, added, layout.configObject);
      const { configOptions } = layout.configObject;
      // Without an editor to open, the button is not shown.
      if (!(this.story instanceof Story && findEditor(this.story, configOptions.modal)))
        configOptions.transactionEnrichmentModal = false;
    }
    super.beforeRender(el, layout);
  }

  protected override setAccessibilityTitle(frame: HTMLElement) {
    super.setAccessibilityTitle(frame.querySelector<HTMLElement>(".quorv-table-row-wrapper") ?? frame);
  }

  protected override describe(row: HTMLElement) {
    return super.describe(row) + (row.querySelector(".quorv-tx-tag")?.textContent ?? "");
  }

  override bindEvents() {
    super.bindEvents();
    const { story, layoutInstructions } = this;
    for (const button of this.find(".quorv-tx-enrichment-btn")) {
      button.tabIndex = 0;
      button.ariaLabel = texts.getBuildText("accessibilityTransactionOpenModal");
      const name = button.closest(".quorv-table-row-wrapper")?.querySelector(".quorv-tx-name")?.textContent;
      button.setAttribute("aria-description", name ?? "");
      onPress(button, () => {
        if (story instanceof Story) editTransaction(story, layoutInstructions, button);
      });
    }
  }
}
