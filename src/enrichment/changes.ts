import { isPlainMap, listOf, mapsOf, type PlainMap, storySettings } from "#core";
import { readText, type TransactionRow } from "#processing";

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

/** What a change was written into: a cell of a table, or a field of a payment in a list of maps. */
interface WrittenCell {
  row: PlainMap;
  key: string | number;
  previous: unknown;
}

/** The changed cells of each row in the order of the changes, without those that the server has refused. */
const writtenCells = new WeakMap<PlainMap, WrittenCell[]>();

/** Writes the changes into every fact that has the transaction, or others of its merchant. */
export function writeChanges(facts: PlainMap, transaction: TransactionRow, changes: readonly Change[]) {
  const merchant = merchantOf(transaction);
  const written: WrittenCell[] = [];
  for (const { type, cols, rows, data } of mapsOf(Object.values(facts))) {
    const isTable = type !== "PObjList";
    const payments = isTable ? (listOf(rows).filter(Boolean) as PlainMap[]) : mapsOf(rows ?? data);
    const columns = isTable ? listOf(cols) : payments.flatMap(Object.keys);
    if (!columns.includes("id") || !columns.includes("category")) continue;
    // Servers may leave out empty fields, so a map also gets those that it lacks, such as the first tag.
    const keyOf = (column: string) => (isTable ? columns.lastIndexOf(column) : column);
    for (const row of payments) {
      const read = (column: string) => String(readText(row[keyOf(column)]) ?? "");
      const isSame = read("id") === String(transaction.txId);
      const isOfMerchant = merchant !== "" && read("device") === merchant;
      for (const change of changes) {
        if (!isSame && !(change.isForAll && isOfMerchant)) continue;
        for (const [column, part] of Object.entries(kinds[change.kind].columns)) {
          const key = keyOf(column);
          if (key === -1) continue;
          const previous = row[key];
          const cell = { row, key, previous };
          writtenCells.set(row, [...(writtenCells.get(row) ?? []), cell]);
          written.push(cell);
          const value = change[part];
          // A cell may have a text for each language.
          row[key] = isPlainMap(previous) ? { ...previous, [storySettings.configMap.lang]: value } : value;
        }
      }
    }
  }
  return written;
}

/** Called when the server has refused changes: restores the cells, except those that were changed again meanwhile. */
export function undoChanges(written: readonly WrittenCell[]) {
  for (const cell of written) {
    const { row, key, previous } = cell;
    const cells = writtenCells.get(row) ?? [];
    const index = cells.indexOf(cell);
    cells.splice(index, 1);
    const later = cells.slice(index).find((other) => other.key === key);
    if (later) later.previous = previous;
    else row[key] = previous;
  }
}
