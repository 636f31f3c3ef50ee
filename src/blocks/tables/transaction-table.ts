/*
 * Prepares transactions for the list layouts and finishes their elements after rendering. The base
 * class formats the rows, calling readRow for each; completeLayout then adds the project's
 * settings and the first transaction, which the templates read. After rendering, the base class
 * triggers the labelling of the rows, and then the settings for colours and long names are applied
 * to the elements.
 */
import { generateEllipsisString, html, type PlainMap, prepend, settings, texts } from "#core";
import { readMode } from "#processing";
import { labelRows } from "./spoken-rows";
import { findLayoutClass, TableBlockProduct } from "./table-block";
import type { ListSettings, ShownTransactionTable } from "./transaction-table-templates";

const readSettings = (): ListSettings => ({
  showTransactionIcons: settings.read("showTransactionIcons"),
  transactionMultiLineEllipsisMode: settings.read("transactionMultiLineEllipsisMode"),
  transactionMultiLineEllipsisClipLetters: settings.read("transactionMultiLineEllipsisClipLetters"),
  differentAmountColors: settings.read("differentAmountColors"),
});

const hiddenTitle = (title: string) => html`
  <div class="quorv-accessibility-wrapper quorv-accessibility-table">
    <span class="quorv-accessibility-read-table" role="text">${title}</span>
  </div>`;

/** Transactions in table layouts, for skins that use these instead of a transaction list. */
export class TransactionListBlock extends TableBlockProduct<ShownTransactionTable> {
  /**
   * TableBlock also looks up the skin's format by this id, so a changed id changes both the markup
   * and the formats. The class "quorv-txlist1" gives "table-quorv-txlist1-new".
   */
  override getHtmlTemplateId(className = "", type = "") {
    const named = type === "tranList" ? className.split(" ")[0] : findLayoutClass(className);
    // An empty class splits into one empty string, so the fallback must cover that as well as
    // undefined.
    const layout = named || "quorv-txlist1";
    return `table-${layout}${layout.includes("quorv-txlist1") ? "-new" : ""}`;
  }

  protected override completeLayout(layout: ShownTransactionTable) {
    const shown = super.completeLayout(layout);
    // Grouped or missing rows leave this undefined, and no transactionData is added.
    const [transaction] = shown.rows ?? [];
    return {
      ...shown,
      config: readSettings(),
      ...(transaction && { transactionData: { description: transaction.transaction, ...transaction } }),
    };
  }

  /**
   * The mode is converted before formatting and ends up in a class name of the amount.
   */
  protected override readRow(row: PlainMap) {
    const cells = super.readRow(row);
    return "mode" in cells ? { ...cells, mode: readMode(cells.mode) } : cells;
  }

  override afterRender(el: HTMLElement) {
    // Has to come first: the spoken labels are built from the visible names, which are shortened
    // further down.
    super.afterRender(el);
    const { frameEl } = this;
    const { config } = this.layoutInstructions;
    if (!frameEl || !config) return;
    frameEl
      .querySelector(".quorv-feedback-transaction .quorv-transaction-description")
      ?.classList.add("quorv-ellipsis");
    if (config.differentAmountColors) {
      frameEl.querySelector(".pstory-table")?.classList.add("quorv-different-amount-colors");
    }
    if (config.transactionMultiLineEllipsisMode) {
      for (const name of frameEl.querySelectorAll<HTMLElement>(".quorv-row-transaction")) {
        generateEllipsisString(name, config.transactionMultiLineEllipsisClipLetters);
      }
    }
    if (el.closest(".pstory-container.quorv-feedback")) {
      setTimeout(() => frameEl.classList.add("quorv-feedback-transaction-bubble-in"), 200);
    }
  }

  /**
   * Replaces the base version without calling it. Unlike there, the rows get their tabIndex on
   * every device, not just on desktop.
   */
  protected override addRoleAndDataForAccessibility(frame: HTMLElement) {
    for (const table of frame.querySelectorAll("table, .pstory-table"))
      table.setAttribute("role", "presentation");
    // Measured before the hidden title is added, so that the title covers the size of the frame
    // without it.
    const { offsetWidth, offsetHeight } = frame;
    const title = prepend(frame, hiddenTitle(texts.getText("accessibilityTableTitle")))?.querySelector(
      "span",
    );
    if (title) Object.assign(title.style, { width: `${offsetWidth}px`, height: `${offsetHeight}px` });

    const rows = [...frame.querySelectorAll<HTMLElement>(".quorv-table-row")];
    labelRows(rows, texts.getText("accessibilityTableStart"));
    rows.forEach((row, index) => {
      // The first row can be focused by script but is skipped by the Tab key; the others are Tab
      // stops.
      row.tabIndex = index === 0 ? -1 : 0;
    });
  }
}
