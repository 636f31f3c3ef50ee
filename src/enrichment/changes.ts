import { isPlainMap, type PlainMap, storySettings } from "#core";
import { type FactTable, type TransactionRow, writeCell } from "#processing";

/** What a customer has changed of a transaction, for this payment or for all of its merchant. */
export interface Changes {
  category?: { id: string; name: string; isForAll: boolean };
  /** Null takes the customer's tag away. */
  tag?: { text: string | null; isForAll: boolean };
}

/** What the server calls a change that is for all payments to a merchant, and what reports call it. */
const names = {
  category: ["userCategory", "TransactionCategoryUpdate"],
  tag: ["userPersonalTag", "TransactionPersonalTagUpdate"],
} as const;

/** The merchant of a transaction, if the bank knows it. */
const merchantOf = ({ txDevice }: TransactionRow) => String(txDevice ?? "");

/** The changes as the server gets them, and as they are reported. */
export function describeChanges(transaction: TransactionRow, { category, tag }: Changes) {
  const events: { assetAlias: string; assetId: string; value: string | null }[] = [];
  const reports: { type: string; value: string }[] = [];
  const describe = (kind: keyof typeof names, value: string | null, words: string, isForAll: boolean) => {
    const [alias, type] = names[kind];
    const add = (assetAlias: string, reportType: string, assetId: string) => {
      events.push({ assetAlias, assetId, value });
      reports.push({ type: reportType, value: `${assetId} ${words}` });
    };
    add(`${alias}SingleTx`, `${type}Single`, String(transaction.txId));
    const merchant = merchantOf(transaction);
    if (isForAll && merchant) add(alias, type, merchant);
  };
  if (category) describe("category", category.id, category.id, category.isForAll);
  if (tag) describe("tag", tag.text, `‘${tag.text}’`, tag.isForAll);
  return { events, reports };
}

/** A cell that was written before the server has agreed. */
interface WrittenCell {
  row: unknown[];
  position: number;
  former: unknown;
}

/** Cells that the server has not agreed to yet, in the order in which they were written, by their row. */
const open = new WeakMap<unknown[], WrittenCell[]>();

const isTransactions = (fact: unknown): fact is Required<FactTable> =>
  isPlainMap(fact) &&
  Array.isArray(fact.rows) &&
  Array.isArray(fact.cols) &&
  fact.cols.includes("id") &&
  fact.cols.includes("category");

/** A cell may have a text for each language. */
const readText = (cell: unknown) => (isPlainMap(cell) ? cell[storySettings.configMap.lang] : cell);

/** Writes the changes into every fact that has the transaction, or others of its merchant. */
export function writeChanges(facts: PlainMap, transaction: TransactionRow, { category, tag }: Changes) {
  const values: [column: string, value: unknown, isForAll: boolean][] = [];
  if (category) {
    const { id, name, isForAll } = category;
    values.push(["category", id, isForAll]);
    for (const column of ["categoryGroup", "categoryDescription"]) values.push([column, name, isForAll]);
  }
  // Lists with a comment beside the amount show the second one.
  if (tag) for (const column of ["userTag", "userTag2"]) values.push([column, tag.text, tag.isForAll]);

  const merchant = merchantOf(transaction);
  const written: WrittenCell[] = [];
  for (const fact of Object.values(facts).filter(isTransactions)) {
    const { cols, rows } = fact;
    rows.forEach((row, index) => {
      const isSame = String(row[cols.indexOf("id")]) === String(transaction.txId);
      const isOfMerchant = merchant !== "" && readText(row[cols.indexOf("device")]) === merchant;
      for (const [column, value, isForAll] of values) {
        const position = cols.lastIndexOf(column);
        if (position < 0 || !(isSame || (isForAll && isOfMerchant))) continue;
        written.push({ row, position, former: row[position] });
        writeCell(fact, index, column, value);
      }
    });
  }
  for (const cell of written) open.set(cell.row, [...(open.get(cell.row) ?? []), cell]);
  return written;
}

/** The server has agreed to changes: neither they nor what stood there before come back. */
export function settle(written: readonly WrittenCell[]) {
  for (const cell of written) {
    const cells = open.get(cell.row) ?? [];
    const later = cells.slice(cells.indexOf(cell) + 1);
    open.set(
      cell.row,
      cells.filter((other) => other.position !== cell.position || later.includes(other)),
    );
  }
}

/** The server has refused changes: their cells return, but for those that have been changed once more. */
export function takeBack(written: readonly WrittenCell[]) {
  for (const cell of written) {
    const { row, position, former } = cell;
    const cells = open.get(row) ?? [];
    if (!cells.includes(cell)) continue;
    const later = cells.slice(cells.indexOf(cell) + 1).find((other) => other.position === position);
    if (later) later.former = former;
    else row[position] = former;
    open.set(
      row,
      cells.filter((other) => other !== cell),
    );
  }
}
