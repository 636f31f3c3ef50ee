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

const kindOf = (key: unknown) => (Number.isNaN(key) ? "nothing" : typeof key);

/**
 * Sorts by the first key in which two rows differ. Numbers, texts and empty cells can't be compared with each other, so
 * each kind is sorted within its own positions: a row without a date stays where it is, and the others are sorted
 * around it.
 */
export function sortRows(
  rows: readonly Row[],
  keysOf: (row: Row) => unknown[],
  compare: Compare,
  direction?: unknown,
) {
  const sign = isDescending(direction) ? -1 : 1;
  const kinds: Record<string, { row: Row; keys: unknown[]; index: number }[]> = {};
  rows.forEach((row, index) => {
    const keys = keysOf(row);
    const kind = kindOf(keys[0]);
    kinds[kind] ??= [];
    kinds[kind].push({ row, keys, index });
  });

  const result = [...rows];
  for (const entries of Object.values(kinds)) {
    const indexes = entries.map(({ index }) => index);
    entries.sort((left, right) => {
      for (let index = 0; index < left.keys.length; index++) {
        const order = compare(left.keys[index], right.keys[index]);
        if (order !== 0) return Number.isNaN(order) ? 0 : sign * order;
      }
      return 0;
    });
    entries.forEach(({ row }, index) => {
      result[indexes[index] ?? 0] = row;
    });
  }
  return result;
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
