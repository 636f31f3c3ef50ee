import { type BlockLayout, BlockProcessor, lateData, TypedTable } from "#processing";

/** "tranList" and "table": the table as it is stored */
export interface TransactionListLayout extends BlockLayout {
  /** The transactions are still loading; the other fields are missing. */
  future?: true;
  rows?: unknown[][];
  cols?: string[];
  attributesTypes?: (string | null)[] | null;
  /** Text with its tokens, to be filled for each transaction. */
  amountComment?: string;
  dateComment?: string;
}

/** "tranList" and "table": the table as it is stored. A table that is requested from the server comes later. */
export class TableProcessor extends BlockProcessor {
  override processData(): TransactionListLayout {
    const { type, src } = this.config;
    const table = this.readSource(src);
    return table === lateData ? { type, future: true } : this.doProcessData(table);
  }

  override doProcessData(table: unknown): TransactionListLayout {
    const layout: TransactionListLayout = {
      ...this.startLayout("src"),
      amountComment: this.findText(this.config.amountComment),
      dateComment: this.findText(this.config.dateComment),
    };
    if (!(table instanceof TypedTable)) return layout;
    const { rows, cols, attributesTypes } = table.getData();
    return { ...layout, rows, cols, attributesTypes };
  }
}
