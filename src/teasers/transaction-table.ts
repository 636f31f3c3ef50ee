import { convertTableToObject, type FactTable, readText } from "#processing";

/**
 * The transactions of a card by column, as customers read them. The fields that a table may name are those of lists in
 * stories.
 */
export const readTransactions = ({
  configObject: _fields,
  rows = [],
  ...table
}: FactTable & { configObject?: unknown }) =>
  convertTableToObject({ ...table, rows: rows.filter(Array.isArray) }).map((row) =>
    Object.fromEntries(Object.entries(row).map(([column, cell]) => [column, readText(cell)])),
  );
