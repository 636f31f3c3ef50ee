import { convertTableToObject, type FactTable, readText } from "#processing";

/**
 * The transactions of a card as maps from column to text. A `configObject` is ignored, since it is for lists in
 * stories.
 */
export const readTransactions = ({
  configObject: _fields,
  rows = [],
  ...table
}: FactTable & { configObject?: unknown }) =>
  convertTableToObject({ ...table, rows: rows.filter(Array.isArray).map((row) => row.map(readText)) });
