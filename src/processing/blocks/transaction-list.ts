import { Future, PTable } from "../tables";
import { BlockProcessor } from "./block-processor";
import type { TransactionListLayout } from "./layouts";

/** "tranList" and "table": hands on a table as it is stored. A table that the server is asked for comes later. */
export class TableBlockProcessor extends BlockProcessor {
  override processData(): TransactionListLayout {
    const { type, src } = this.config;
    const table = this.fetch(src);
    return table === Future ? { type, future: true } : this.doProcessData(table);
  }

  override doProcessData(table: unknown): TransactionListLayout {
    const layout: TransactionListLayout = {
      ...this.startLayout("src"),
      amountComment: this.findText(this.config.amountComment),
      dateComment: this.findText(this.config.dateComment),
    };
    if (!(table instanceof PTable)) return layout;
    const { rows, cols, attributesTypes } = table.getData();
    return { ...layout, rows, cols, attributesTypes };
  }
}
