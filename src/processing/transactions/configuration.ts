/** Which fields and formats a transaction list uses; a block's own values are laid over those of its sub-type. */
export interface TransactionListConfiguration {
  configOptions: TransactionListOptions;
  /** Field of a transaction row by the field of the table that fills it; its order is the order of the row. */
  dataSourceMap: Record<string, string>;
  /** Column that names the picture, by visual element. */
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
