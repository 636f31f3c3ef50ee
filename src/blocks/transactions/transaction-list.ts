import { addAltTextToElement, logger, rejectScripts, spokenRow, texts } from "#core";
import { convertTableToObject } from "#processing";
import { Block } from "#story";
import { followIcon } from "./icons";
import type { ShownTransactions } from "./transaction-list-templates";

const details =
  ".quorv-tx-date, .quorv-separator, .quorv-tx-account-name, .quorv-tx-amount, .quorv-tx-date-comment, .quorv-tx-amount-comment";

/** The transactions of a table, one row each. Its versions define the markup. */
export class TransactionsListBlock extends Block<ShownTransactions> {
  // Versions of hosts read these.
  tableObject?: ShownTransactions["tableObject"];
  txConfig?: object;

  /** Chats show transactions like other stories. */
  override getHtmlTemplateId(className: string, type: string, subType: string) {
    const version = super.getHtmlTemplateId(className, type, subType);
    return `${version}-${subType === "feedback" ? "basic" : subType}`;
  }

  protected override completeLayout(layout: ShownTransactions) {
    const tableObject = convertTableToObject(layout, this.story.model);
    // The layout was checked for scripts before the comments were filled in.
    rejectScripts(tableObject);
    this.tableObject = tableObject;
    this.txConfig = layout.configObject?.configOptions;
    return { tableObject };
  }

  override render(el: HTMLElement) {
    // While the transactions are being loaded there is nothing to show.
    if (this.layoutInstructions.rows) super.render(el);
    else logger.debug("TransactionList.render() Error: invalid rows property - not rendering");
  }

  override afterRender(el: HTMLElement) {
    if (!this.frameEl) return;
    super.afterRender(el);
    this.setNoIconsClass();
    for (const line of this.find(".quorv-separator")) line.classList.add("quorv-accessibility-no-read");
    this.setAccessibilityTitle(this.frameEl);
    this.setAccessibilityOnTx();
    this.setThemeClasses();
  }

  protected setThemeClasses() {
    this.addThemeClass("headerColor", details);
    this.addThemeClass("brandColor", ".quorv-tx-name");
  }

  override bindEvents() {
    super.bindEvents();
    for (const icon of this.find(".quorv-tx-icon")) followIcon(icon, this.layoutInstructions);
  }

  /** The texts beside the pictures, if there are any. */
  protected readonly besideIcons: string = ".quorv-tx-name";

  /** Without pictures the names start at the edge. */
  private setNoIconsClass() {
    if (!this.layoutInstructions.tableObject.some(({ txIcon }) => txIcon === "no-icons")) return;
    for (const part of this.find(this.besideIcons)) part.classList.add("quorv-tx-without-icon");
  }

  protected setAccessibilityTitle(title: HTMLElement) {
    addAltTextToElement(title, texts.getText("accessibilityTableTitle"));
  }

  /** The text of a row for screen readers. */
  protected describe(row: HTMLElement) {
    return spokenRow(row);
  }

  /** Screen readers read a row as a whole; the first and the last one say that the list begins and ends there. */
  private setAccessibilityOnTx() {
    const rows = this.find(".quorv-tx-container");
    rows.forEach((row, index) => {
      const text = this.describe(row);
      const isLast = index > 0 && index === rows.length - 1;
      const before = index === 0 ? `${texts.getText("accessibilityTableStart")}, ` : "";
      const after = isLast ? `, ${texts.getText("accessibilityTableEnd")}` : "";
      row.ariaLabel = before + text + after;
    });
  }
}
