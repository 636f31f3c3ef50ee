import { readDate } from "#core";
import { readAmount } from "../expressions/numbers";
import type { Row } from "./columns";

/** Below zero, zero or above it; NaN where two cells cannot be compared and their rows count as equal. */
export type Compare = (left: unknown, right: unknown) => number;

export const isDescending = (direction: unknown) => String(direction).toLowerCase() === "desc";

/** The time of a written date; NaN for everything else. */
export const timeOf = (cell: unknown) =>
  typeof cell === "string" ? readDate(cell).getTime() : cell instanceof Date ? cell.getTime() : Number.NaN;

/** Numbers, also written ones, sort by size and words by letter; NaN, which decides nothing, for everything else. */
export function sortKey(cell: unknown) {
  if (typeof cell !== "string") return typeof cell === "number" ? cell : Number.NaN;
  const amount = readAmount(cell);
  return Number.isNaN(amount) && cell.trim() ? cell : amount;
}

export const leadingWholeNumber = (cell: unknown) => Number.parseInt(String(cell), 10);

export const byDifference: Compare = (left, right) => (left as number) - (right as number);

/** A number and a word do not decide either. */
export const byOrder: Compare = (left, right) => {
  if ((left as number) > (right as number)) return 1;
  return (left as number) < (right as number) ? -1 : 0;
};

const kindOf = (key: unknown) => (Number.isNaN(key) ? "nothing" : typeof key);

/**
 * Sorts by the first key in which two rows differ. A number, a word and a missing cell do not compare, so each
 * kind is sorted within its own positions: a row without a date stays where it is, and the others are still in order.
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

/** Months that span the turn of a year come out as 11, 12, 1, 2: the year begins after the widest gap. */
export function beginAfterGap(rows: Row[], monthOf: (row: Row) => number) {
  const months = rows.map(monthOf);
  const gaps = months.map((month, i) => {
    const previous = months[i - 1] ?? months[months.length - 1] ?? 0;
    return (month - previous + 12) % 12;
  });
  const first = gaps.reduce((widest, gap, i) => (gap > (gaps[widest] ?? 0) ? i : widest), 0);
  return [...rows.slice(first), ...rows.slice(0, first)];
}
