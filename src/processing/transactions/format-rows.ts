import { logger, type PlainMap, settings, storySettings } from "#core";
import type { FactTable } from "../contracts";
import { getUtilsInstance } from "../expressions/function-library";
import { Columns } from "../tables/columns";
import type { ColumnFormats } from "./table-formats";

/**
 * The rows of a table as maps from column to cell. If a cell has a text for each language, the one in the story's
 * language is read, unless the column has another type.
 */
export function readRows({ cols, rows, attributesTypes }: FactTable) {
  // Texts with numbers are not converted: "1,234.50" is an amount too.
  const types =
    attributesTypes?.map((type) => (!type || type === "PText" ? "PText" : null)) ?? cols?.map(() => "PText");
  const columns = new Columns(cols ?? [], types);
  return (rows ?? []).filter(Boolean).map((row) => columns.readAsMap(row));
}

/** The format of our lists becomes the project's, once it has set one. In Hebrew the day comes first. */
function localDate(format: string) {
  const { lang, dateFormat } = storySettings.configMap;
  if (/^MM\/DD\/YY(YY)?$/.test(format) && !settings.isDefault("dateFormat")) return dateFormat;
  return lang === "he" ? format.replace("MM/DD", "DD/MM") : format;
}

type Write = (cell: unknown, ...options: unknown[]) => unknown;

function formatCell(cell: unknown, { type, format }: ColumnFormats[string], currency: unknown) {
  // Hosts may replace these functions.
  const { formatDate, formatAmount } = getUtilsInstance("utils") as unknown as Record<string, Write>;
  if (type === "date") return formatDate?.(cell, localDate(format), true);
  return type === "amount" ? formatAmount?.(cell, currency, format) : cell;
}

/**
 * Returns a function that formats the dates and amounts of a row as markup, with texts for screen readers. Call it for
 * one row after the other: a row without a currency, or with an empty one, has that of the row before it. If there is
 * none, the story's is used.
 */
export function rowFormatter(formats: ColumnFormats, currencyColumn = "currencyCd") {
  let currency: unknown;
  return (row: PlainMap) => {
    const written = { ...row };
    const own = row[currencyColumn];
    if (own !== undefined && own !== "") currency = own;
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

/** The rows of a table with formatted dates and amounts. */
export const formatRows = (table: FactTable, formats: ColumnFormats, currencyColumn?: string) =>
  readRows(table).map(rowFormatter(formats, currencyColumn));
