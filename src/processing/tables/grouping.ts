import type { Row } from "./columns";

interface Group {
  key: string;
  keyValues: unknown[];
  value: number;
  /** The rows so far, the one at hand included. */
  size: number;
}

interface Aggregator {
  startValue: number;
  /** The group's new value after one more row. */
  method(group: Group, amount: number, rowIndex: number, rowCount: number): number;
}

const sum: Aggregator = { startValue: 0, method: ({ value }, amount) => value + amount };

/** What can be worked out for each group of rows, by the name that stories use. */
export const PTableMappingMethods: ReadonlyMap<unknown, Aggregator> = new Map([
  ["sum", sum],
  ["avg", { startValue: 0, method: ({ value, size }, amount) => value + (amount - value) / size }],
  ["count", { startValue: 0, method: ({ size }) => size }],
  ["min", { startValue: Number.POSITIVE_INFINITY, method: ({ value }, amount) => Math.min(value, amount) }],
  ["max", { startValue: Number.NEGATIVE_INFINITY, method: ({ value }, amount) => Math.max(value, amount) }],
]);

type CellOf = (row: Row) => unknown;

/** The number 5 and the text "5" belong to different groups. */
const writeKey = (values: readonly unknown[]) => values.map((value) => `${JSON.stringify(value)},`).join("");

/** One row for each group, in the order in which the groups are met: what they share, then what was worked out. */
export function aggregateRows(
  rows: readonly Row[],
  keyCells: readonly CellOf[],
  amountOf: (row: Row) => number,
  aggregator: unknown,
): Row[] {
  const { startValue, method } = PTableMappingMethods.get(aggregator) ?? sum;
  const groups = new Map<unknown, Group>();
  const valuesOf = (row: Row) => keyCells.map((cellOf) => cellOf(row));
  const [firstCell, secondCell] = keyCells;
  rows.forEach((row, index) => {
    // A single text or number tells groups apart by itself, which saves writing it out for every row.
    const value = secondCell ? null : firstCell?.(row);
    const key = typeof value === "object" ? writeKey(valuesOf(row)) : value;
    let group = groups.get(key);
    if (!group) {
      const keyValues = valuesOf(row);
      group = { key: writeKey(keyValues), keyValues, value: startValue, size: 0 };
      groups.set(key, group);
    }
    group.size++;
    group.value = method(group, amountOf(row), index, rows.length);
  });
  return Array.from(groups.values(), ({ keyValues, value }) => [...keyValues, value]);
}
