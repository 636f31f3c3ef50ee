import { type PlainMap, stripSpecialChars } from "#core";

interface RowGroup extends PlainMap {
  rows: PlainMap[];
}

/** Groups the rows by the value of a field. Each group has that value and an id made from it. */
export function groupRows(rows: readonly PlainMap[], field: string) {
  // JavaScript sorts keys that are whole numbers, such as months. Other keys keep their order.
  const groups: Record<string, RowGroup> = Object.create(null);
  for (const row of rows) {
    const key = String(row[field]);
    const value = key.trim();
    groups[key] ??= { rows: [], [field]: value, [`${field}Id`]: stripSpecialChars(value) };
    groups[key].rows.push(row);
  }
  return Object.values(groups);
}
