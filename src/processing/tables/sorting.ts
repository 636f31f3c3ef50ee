import { readDate } from "#core";
import { readAmount } from "../expressions/numbers";
import type { Row } from "./columns";

/**
 * Returns a number below, equal to or above zero; NaN if two cells can't be compared. Their rows then count as equal.
 */
export type Compare = (left: unknown, right: unknown) => number;

export const isDescending = (direction: unknown) => String(direction).toLowerCase() === "desc";

/** The time of a written date; NaN for everything else. */
export const timeOf = (cell: unknown) =>
  typeof cell === "string" ? readDate(cell).getTime() : cell instanceof Date ? cell.getTime() : Number.NaN;

/**
 * The value to sort a cell by: a number, also for numbers in texts, or a text. Everything else gives NaN and is not
 * compared.
 */
export function sortKey(cell: unknown) {
  if (typeof cell !== "string") return typeof cell === "number" ? cell : Number.NaN;
  const amount = readAmount(cell);
  return Number.isNaN(amount) && cell.trim() ? cell : amount;
}

export const leadingWholeNumber = (cell: unknown) => Number.parseInt(String(cell), 10);

export const byDifference: Compare = (left, right) => (left as number) - (right as number);

/** A number and a text are neither smaller nor larger than each other, so they count as equal. */
export const byOrder: Compare = (left, right) => {
  if ((left as number) > (right as number)) return 1;
  return (left as number) < (right as number) ? -1 : 0;
};

/** Numbers come before texts, since they can't be compared, and rows without a value come last. */
function rankOf(key: unknown) {
  if (Number.isNaN(key)) return 2;
  return typeof key === "number" ? 0 : 1;
}

/**
 * Sorts by the first key in which two rows differ. Rows without a value are last in both directions, so that the largest
 * is never one of them.
 */
export function sortRows(
  rows: readonly Row[],
  keysOf: (row: Row) => unknown[],
  compare: Compare,
  direction?: unknown,
) {
  const sign = isDescending(direction) ? -1 : 1;
  const entries = rows.map((row) => ({ row, keys: keysOf(row) }));
  entries.sort((left, right) => {
    for (const [index, key] of left.keys.entries()) {
      const other = right.keys[index];
      const order = rankOf(key) - rankOf(other) || sign * compare(key, other);
      if (order) return order;
    }
    return 0;
  });
  return entries.map(({ row }) => row);
}

/** Sorts months across the turn of a year as 11, 12, 1, 2: the first month is the one after the widest gap. */
export function beginAfterGap(rows: Row[], monthOf: (row: Row) => number) {
  const months = rows.map(monthOf);
  const gaps = months.map((month, i) => {
    const previous = months[i - 1] ?? months[months.length - 1] ?? 0;
    return (month - previous + 12) % 12;
  });
  const first = gaps.reduce((widest, gap, i) => (gap > (gaps[widest] ?? 0) ? i : widest), 0);
  return [...rows.slice(first), ...rows.slice(0, first)];
}
