import { published } from "#core";

/** The formats of cells, by column. Columns are formatted in this order. */
export type ColumnFormats = Record<string, { format: string; type: string }>;

export interface TableFormat {
  /** The columns of the table in the order in which they are shown. */
  columns?: string[];
  displayColumns: ColumnFormats;
  /** Rows with the same value in the grouping field form a group. */
  isGroup?: boolean;
  groupingField?: string;
}

const columnFormats = {
  date: { format: "MM/DD/YY", type: "date" },
  amount: { format: "###,###.00", type: "amount" },
  balance: { format: "###,###.00", type: "amount" },
};

/** Columns of a table by its class, in the order in which they are shown. */
const columns = {
  "quorv-txlist1": ["accountNumber", "transaction", "date", "amount"],
  "quorv-txlist1-new": ["accountNumber", "transaction", "date", "amount"],
  "quorv-txlist2": ["transaction", "date", "amount"],
  "quorv-txlist3": ["accountNumber", "transaction", "date", "amount", "date", "balance"],
  "quorv-txlist4": ["date", "transaction", "amount"],
  "quorv-txlist5": ["date", "transaction", "amount", "balance"],
  "quorv-txlist6": ["date", "transaction", "amount"],
  "quorv-subscriptions": ["icon", "date", "amount", "cycle"],
};

/** The formats that a host has put on the page, or ours. */
export const getTablesFormat = () =>
  ((published.story.getTablesFormat as typeof defaultTablesFormat) ?? defaultTablesFormat)();

/** The formats of dates and amounts in each table. Callers may change the result, so it is new at every call. */
export function defaultTablesFormat() {
  const formats: Record<string, TableFormat> = { "table-default": describeTable() };
  for (const [tableClass, names] of Object.entries(columns)) {
    formats[`table-${tableClass}`] = describeTable(names);
  }
  return formats;
}

function describeTable(names?: string[]): TableFormat {
  const { date, amount, balance } = columnFormats;
  const displayColumns = { date: { ...date }, amount: { ...amount } };
  if (!names) return { displayColumns };
  return {
    columns: [...names],
    displayColumns: names.includes("balance")
      ? { ...displayColumns, balance: { ...balance } }
      : displayColumns,
  };
}
