import { logger, type PlainMap, storySettings } from "#core";
import type { FactTable } from "../contracts";
import { formatAmount, formatDate } from "../expressions";
import { Columns } from "../tables/columns";
import type { ColumnFormats } from "./table-formats";

/**
 * The rows of a table as maps from column to cell. Of a cell with a text for each language the story's is read, unless
 * the table says that the column holds something else.
 */
export function readRows({ cols, rows, attributesTypes }: FactTable) {
  // Numbers stay as they are written: "1,234.50" is an amount too.
  const types =
    attributesTypes?.map((type) => (!type || type === "PText" ? "PText" : null)) ?? cols?.map(() => "PText");
  const columns = new Columns(cols ?? [], types);
  return (rows ?? []).filter(Boolean).map((row) => columns.readAsMap(row));
}

/** In Hebrew the day comes first. */
const localDate = (format: string) =>
  storySettings.configMap.lang === "he" ? format.replace("MM/DD", "DD/MM") : format;

function formatCell(cell: unknown, { type, format }: ColumnFormats[string], currency: unknown) {
  if (type === "date") return formatDate(cell, localDate(format), true);
  return type === "amount" ? formatAmount(cell, currency as string | null | undefined, format) : cell;
}

/**
 * Writes the dates and amounts of one row after the other as customers read them: markup with the words for screen
 * readers. A row without a currency has that of the row before it; without any, the story's.
 */
export function rowWriter(formats: ColumnFormats, currencyColumn = "currencyCd") {
  let currency: unknown;
  return (row: PlainMap) => {
    const written = { ...row };
    if (row[currencyColumn] !== undefined) currency = row[currencyColumn];
    for (const [column, format] of Object.entries(formats)) {
      const cell = row[column];
      if (cell == null || cell === "") continue;
      try {
        written[column] = formatCell(cell, format, currency);
      } catch (failure) {
        logger.debug(`The cell '${cell}' of the column '${column}' stays empty: ${failure}`);
        written[column] = "";
      }
    }
    return written;
  };
}

/** The rows of a table as its customers read them. */
export const writeRows = (table: FactTable, formats: ColumnFormats, currencyColumn?: string) =>
  readRows(table).map(rowWriter(formats, currencyColumn));
