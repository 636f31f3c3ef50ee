import type { Columns, Row } from "./columns";

interface Group {
  key: string;
  keyValues: unknown[];
  value: number;
  /** The number of rows so far, including the current one. */
  size: number;
}

interface Aggregator {
  startValue: number;
  /** The group's new value after one more row. */
  method(group: Group, amount: number, rowIndex: number, rowCount: number): number;
}

const sum: Aggregator = { startValue: 0, method: ({ value }, amount) => value + amount };

/** What can be computed for each group of rows, by the name that stories use. */
export const aggregators: ReadonlyMap<unknown, Aggregator> = new Map([
  ["sum", sum],
  ["avg", { startValue: 0, method: ({ value, size }, amount) => value + (amount - value) / size }],
  ["count", { startValue: 0, method: ({ size }) => size }],
  ["min", { startValue: Number.POSITIVE_INFINITY, method: ({ value }, amount) => Math.min(value, amount) }],
  ["max", { startValue: Number.NEGATIVE_INFINITY, method: ({ value }, amount) => Math.max(value, amount) }],
]);

/** The number 5 and the text "5" belong to different groups. */
const toKey = (values: readonly unknown[]) => values.map((value) => `${JSON.stringify(value)},`).join("");

/** One row for each group, in the order of their first rows. It has the keys of the group, then the computed value. */
export function aggregateRows(
  rows: readonly Row[],
  columns: Columns,
  keyPositions: readonly (number | undefined)[],
  amountPosition: number | undefined,
  aggregator: unknown,
): Row[] {
  const { startValue, method } = aggregators.get(aggregator) ?? sum;
  const groups = new Map<unknown, Group>();
  const readKeys = (row: Row) => keyPositions.map((position) => columns.readCell(row, position));
  rows.forEach((row, index) => {
    // A single text or number can be the key itself, which is faster than JSON for every row.
    const onlyKey = keyPositions.length === 1 ? columns.readCell(row, keyPositions[0]) : null;
    const key = typeof onlyKey === "object" ? toKey(readKeys(row)) : onlyKey;
    let group = groups.get(key);
    if (!group) {
      const keyValues = readKeys(row);
      group = { key: toKey(keyValues), keyValues, value: startValue, size: 0 };
      groups.set(key, group);
    }
    group.size++;
    group.value = method(group, columns.readAmount(row, amountPosition), index, rows.length);
  });
  return Array.from(groups.values(), ({ keyValues, value }) => [...keyValues, value]);
}
