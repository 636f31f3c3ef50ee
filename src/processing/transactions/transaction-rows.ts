import type { PlainMap } from "#core";
import type { FactTable, StoryScope } from "../contracts";
import { fillComment } from "./comments";
import type { TransactionListConfiguration } from "./configuration";
import { formatRows, readRows, rowFormatter } from "./format-rows";
import { iconFinder, type TransactionIcon } from "./icons";
import { getTablesFormat } from "./table-formats";

/** A table of transactions, as a block of a story or of a card holds it. */
export interface TransactionTable extends FactTable {
  class?: string;
  configObject?: unknown;
  /** Text with its tokens, to be filled for each transaction. */
  amountComment?: string;
  dateComment?: string;
}

/** One transaction, ready to show: names, amounts, dates and comments may hold markup. */
export interface TransactionRow {
  txId?: string | number;
  txName?: string;
  txDate?: string;
  /** The date as the table has it. */
  txTimeStamp?: unknown;
  txAmount?: string;
  txAccountName?: string;
  txMode?: string;
  txAmountComment?: string;
  txDateComment?: string;
  txSeparator?: string;
  txCurrency?: string | null;
  /** The picture to show first, and its folder. */
  txIcon?: string;
  txAssetType?: string;
  txIconExtension?: string;
  /** The pictures to try if the first can't be loaded. */
  txAssetsOrder?: TransactionIcon[];
  txShowAccount?: boolean;
  txShowAmountColors?: boolean;
  [field: string]: unknown;
}

const anyDirection = /^(in|out)$/i;
/** The direction of a transaction: "in" or "out" in lower case, or any other value unchanged. */
export const readMode = (mode: unknown) =>
  typeof mode === "string" && anyDirection.test(mode) ? mode.toLowerCase() : mode;

const flagName = (option: string) => `txShow${option.charAt(0).toUpperCase()}${option.slice(1)}`;

/** The transactions of a table with the fields of its configuration, formatted for the customer. */
function toTransactionRows(
  table: TransactionTable,
  configuration: TransactionListConfiguration,
  story: Partial<StoryScope> = {},
): TransactionRow[] {
  const { configOptions, dataSourceMap } = configuration;
  const { separator, iconExtension, dateFormat, amountFormat } = configOptions;
  const findIcons = iconFinder(configuration);
  const flags = Object.entries(configOptions).filter(([, value]) => typeof value === "boolean");
  const sources = Object.entries<unknown>({
    ...dataSourceMap,
    ...Object.fromEntries(flags.map(([option, value]) => [flagName(option), value])),
  });

  const formatRow = rowFormatter(
    { txDate: { type: "date", format: dateFormat }, txAmount: { type: "amount", format: amountFormat } },
    "txCurrency",
  );
  return readRows(table).map((cells) => {
    const { first, others } = findIcons(cells);
    const row: PlainMap = {
      ...cells,
      visualElementType: first.assetName,
      assetType: first.assetType,
      assetsOrderArray: others,
    };
    if (separator) row.separator = separator;
    if (iconExtension) row.iconExtension = iconExtension;
    for (const comment of ["amountComment", "dateComment"] as const) {
      const text = table[comment];
      if (text) row[comment] = fillComment(text, row, story);
    }
    const fields = sources.map(([field, source]) => {
      const value = typeof source === "boolean" ? source : row[String(source)];
      return [field, field === "txMode" ? readMode(value) : value];
    });
    return formatRow(Object.fromEntries(fields));
  });
}

/**
 * The rows of a table of transactions: with the fields of its configuration, as in stories, or without one by column
 * with the formats of its class, as on cards.
 */
export function convertTableToObject(table: TransactionTable, story?: Partial<StoryScope>): TransactionRow[] {
  if (table.configObject) {
    return toTransactionRows(table, table.configObject as TransactionListConfiguration, story);
  }
  const formats = getTablesFormat();
  const { displayColumns = {} } = formats[`table-${table.class}`] ?? formats["table-default"] ?? {};
  // Without types the texts stay in all their languages: callers may need them.
  const currencyColumn = table.cols?.includes("txCurrency") ? "txCurrency" : "currencyCd";
  return formatRows({ ...table, attributesTypes: [] }, displayColumns, currencyColumn);
}
