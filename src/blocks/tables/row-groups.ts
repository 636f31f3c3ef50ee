import { type PlainMap, stripSpecialChars } from "#core";

interface RowGroup extends PlainMap {
  rows: PlainMap[];
}

/** Puts rows with the same value in a field together, each group with that value and an id made of it. */
export function groupRows(rows: readonly PlainMap[], field: string) {
  // The keys of a map stand in the order wanted here: whole numbers, such as months, first and rising.
  const groups: Record<string, RowGroup> = Object.create(null);
  for (const row of rows) {
    const key = String(row[field]);
    const value = key.trim();
    groups[key] ??= { rows: [], [field]: value, [`${field}Id`]: stripSpecialChars(value) };
    groups[key].rows.push(row);
  }
  return Object.values(groups);
}
