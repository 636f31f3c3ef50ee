/** The fields and formats of a transaction list. The values of a block override those of its sub-type. */
export interface TransactionListConfiguration {
  configOptions: TransactionListOptions;
  /** The column of the table for each field of a transaction row, in the order of the fields. */
  dataSourceMap: Record<string, string>;
  /** The column with the name of the picture, by visual element. */
  visualElementsColumnMap: Record<string, string>;
}

interface TransactionListOptions {
  account: boolean;
  amountColors: boolean;
  dateFormat: string;
  amountFormat: string;
  /** Where the icon comes from, in order of preference. */
  visualElements: string[];
  separator: string;
  iconExtension?: string;
  defaultAssetExtension?: string;
  defaultAssetName?: string;
  defaultAssetType?: string;
  [option: string]: unknown;
}
