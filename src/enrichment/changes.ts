import { isPlainMap, mapsOf, type PlainMap } from "#core";
import { type FactTable, readText, type TransactionRow, TypedTable, writeCell } from "#processing";

/** What a customer has changed in a transaction, for this payment or for all payments to its merchant. */
export interface Change {
  kind: keyof typeof kinds;
  /** The id of the category, or the tag. Null removes the customer's tag. */
  value: string | null;
  /** The category in the customer's language. */
  name?: string;
  isForAll: boolean;
}

/** What the server and reports call a change that is for all payments to a merchant, and the columns that it is in. */
const kinds = {
  category: {
    asset: "userCategory",
    report: "TransactionCategoryUpdate",
    columns: { category: "value", categoryGroup: "name", categoryDescription: "name" },
  },
  tag: {
    asset: "userPersonalTag",
    report: "TransactionPersonalTagUpdate",
    // Lists with a comment beside the amount show the second column.
    columns: { userTag: "value", userTag2: "value" },
  },
} as const;

/** The merchant of a transaction; an empty text if the bank doesn't know it. */
const merchantOf = ({ txDevice }: TransactionRow) => String(txDevice ?? "");

/** The changes as they are sent to the server, and as they are reported. */
export function describeChanges(transaction: TransactionRow, changes: readonly Change[]) {
  const merchant = merchantOf(transaction);
  const events: { assetAlias: string; assetId: string; value: string | null }[] = [];
  const reports: { type: string; value: string }[] = [];
  for (const { kind, value, isForAll } of changes) {
    const { asset, report } = kinds[kind];
    const add = (assetAlias: string, type: string, assetId: string) => {
      events.push({ assetAlias, assetId, value });
      reports.push({ type, value: `${assetId} ${kind === "tag" ? `‘${value}’` : value}` });
    };
    add(`${asset}SingleTx`, `${report}Single`, String(transaction.txId));
    if (isForAll && merchant) add(asset, report, merchant);
  }
  return { events, reports };
}

/** A cell that a change was written into. */
interface WrittenCell {
  row: unknown[];
  position: number;
  previous: unknown;
}

/** The changed cells of each row in the order of the changes, without those that the server has refused. */
const writtenCells = new WeakMap<unknown[], WrittenCell[]>();

/** Turns a fact that is a list of maps into a table, which has cells to write into. */
function toTable(fact: unknown) {
  if (!isPlainMap(fact) || fact.type !== "PObjList") return fact;
  const table = new TypedTable();
  table.loadObjArray(mapsOf(fact.rows ?? fact.data));
  return Object.assign(fact, table.data, { type: "PTable" });
}

const isTransactions = (fact: unknown): fact is Required<FactTable> =>
  isPlainMap(fact) &&
  Array.isArray(fact.rows) &&
  Array.isArray(fact.cols) &&
  fact.cols.includes("id") &&
  fact.cols.includes("category");

/** Writes the changes into every fact that has the transaction, or others of its merchant. */
export function writeChanges(facts: PlainMap, transaction: TransactionRow, changes: readonly Change[]) {
  const merchant = merchantOf(transaction);
  const written: WrittenCell[] = [];
  for (const fact of Object.values(facts).map(toTable).filter(isTransactions)) {
    const { cols, rows } = fact;
    rows.forEach((row, index) => {
      const read = (column: string) => String(readText(row[cols.lastIndexOf(column)]) ?? "");
      const isSame = read("id") === String(transaction.txId);
      const isOfMerchant = merchant !== "" && read("device") === merchant;
      for (const change of changes) {
        if (!isSame && !(change.isForAll && isOfMerchant)) continue;
        for (const [column, part] of Object.entries(kinds[change.kind].columns)) {
          const position = cols.lastIndexOf(column);
          if (position < 0) continue;
          const cells = writtenCells.get(row) ?? [];
          const cell = { row, position, previous: row[position] };
          writtenCells.set(row, [...cells, cell]);
          written.push(cell);
          writeCell(fact, index, column, change[part]);
        }
      }
    });
  }
  return written;
}

/** Called when the server has refused changes: restores the cells, except those that were changed again meanwhile. */
export function undoChanges(written: readonly WrittenCell[]) {
  for (const cell of written) {
    const { row, position, previous } = cell;
    const cells = writtenCells.get(row) ?? [];
    const index = cells.indexOf(cell);
    cells.splice(index, 1);
    const later = cells.slice(index).find((other) => other.position === position);
    if (later) later.previous = previous;
    else row[position] = previous;
  }
}
