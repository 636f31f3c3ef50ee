import { isOnDesktop, logger, type PlainMap, type TextId, texts } from "#core";
import { type FactTable, readRows, rowFormatter } from "#processing";
import { Block } from "#story";
import { groupRows } from "./row-groups";
import { labelRows } from "./spoken-rows";
import type { ShownTable } from "./table-frame";

/** One of the table's classes names its layout. */
export const findLayoutClass = (className = "") =>
  className.split(" ").find((name) => name.includes("quorv-txlist"));

/** The class gives an entry its colour. */
const legendEntry = (name: string, textId: TextId) => ({ class: name, text: texts.getText(textId) });

/** Shows the rows of a fact, with dates and amounts in the skin's formats. */
export class TableBlock<Shown extends ShownTable = ShownTable> extends Block<Shown> {
  override getHtmlTemplateId(className?: string, _type?: string) {
    const layout = findLayoutClass(className);
    return layout ? `table-${layout}` : "table";
  }

  protected override completeLayout(layout: Shown): Partial<Shown> {
    if (!layout.rows && !layout.groups) {
      logger.debug("TableBlock.beforeRender() Error: invalid rows property - not rendering");
    }
    return layout.rows ? (this.formatTable(layout) as Partial<Shown>) : {};
  }

  override beforeRender(el: HTMLElement, layout: Shown) {
    super.beforeRender(el, layout);
    this.addTexts();
  }

  /** The words beside the rows. Hosts change them in the layout data. */
  addTexts() {
    const { layoutInstructions: layout } = this;
    Object.assign(layout, {
      balanceLabel: texts.getText("lblbalance"),
      loadingText: texts.getText("loading"),
      legendTexts: [legendEntry("scheduled", "lblScheduled"), legendEntry("estimated", "lblEstimated")],
    });
    if (layout.class === "quorv-subscriptions")
      layout.subscriptionTexts = { lblLastPayment: texts.getText("lastPaymentlbl") };
  }

  private formatTable(layout: Shown): Partial<ShownTable> {
    const formats = this.story.skin.getTablesFormat();
    const format = formats[this.getHtmlTemplateId(layout.class, layout.type)] ?? formats["table-default"];
    const write = rowFormatter(format?.displayColumns ?? {});
    const rows = readRows(layout as FactTable).map((row) => this.readRow(row));
    if (format?.isGroup && format.groupingField) {
      const groups = groupRows(rows, format.groupingField);
      for (const group of groups) {
        this.defineOptionalParameter(group);
        for (const row of group.rows) this.setOptionalParameter(group, row);
      }
      return {
        groups: groups.map((group) => ({ ...write(group), rows: group.rows.map(write) })),
        rows: undefined,
      };
    }
    return { rows: rows.map(write) as ShownTable["rows"] };
  }

  // Versions of hosts add values to a group, and change them for each of its rows.

  defineOptionalParameter(_group: PlainMap) {}

  setOptionalParameter(_group: PlainMap, _row: PlainMap) {}

  /** A payment without a date gets the text "anticipated". */
  protected readRow(row: PlainMap): PlainMap {
    if (!("isScheduled" in row)) return row;
    const { isScheduled, ...others } = row;
    return String(isScheduled) === "true"
      ? { ...others, isScheduled: "true" }
      : { ...others, isAnticipated: texts.getText("lblAnticipated") };
  }

  override render(el: HTMLElement) {
    if (this.layoutInstructions.rows || this.layoutInstructions.groups) super.render(el);
    else logger.debug("TableBlock.render() Error: invalid rows property - not rendering");
  }

  override afterRender(el: HTMLElement) {
    if (!this.frameEl) return;
    super.afterRender(el);
    this.addRoleAndDataForAccessibility(this.frameEl);
  }

  protected addRoleAndDataForAccessibility(frame: HTMLElement) {
    for (const table of frame.querySelectorAll("table")) table.tabIndex = 0;
    const lines = frame.querySelectorAll<HTMLElement>("td > span");
    const rows = lines.length > 0 ? lines : frame.querySelectorAll<HTMLElement>(".quorv-table-row");
    labelRows(
      [...rows],
      `${texts.getText("accessibilityTableTitle")}, ${texts.getText("accessibilityTableStart")}`,
    );
    if (!isOnDesktop()) return;
    rows.forEach((row, index) => {
      row.tabIndex = index === 0 ? -1 : 0;
    });
  }
}

/** Layouts by the number of columns in the definition, for tables without a class that names one. */
const layoutsByColumns: Readonly<Record<number, string | undefined>> = {
  3: "quorv-txlist4",
  6: "quorv-txlist3",
};

/** The table of stories. It always has a layout for transactions. */
export class TableBlockProduct<Shown extends ShownTable = ShownTable> extends TableBlock<Shown> {
  override getHtmlTemplateId(className?: string, _type?: string) {
    const { columns = [] } = this.layoutInstructions;
    return `table-${findLayoutClass(className) ?? layoutsByColumns[columns.length] ?? "quorv-txlist1"}`;
  }
}
