/** Which fields and formats a transaction list uses; a block's own values are laid over them. */
export interface TransactionListConfiguration {
  configOptions: {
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
  };
  /** Field of a transaction row by the field of the table that fills it; its order is the order of the row. */
  dataSourceMap: Record<string, string>;
  visualElementsColumnMap: Record<string, string>;
}

const visualElementsColumnMap = {
  logo: "icon",
  cg: "category",
  direction: "mode",
  default: "default",
  "no-icons": "no-icons",
};

const commonOptions = {
  account: true,
  amountColors: false,
  dateFormat: "MM/DD/YYYY",
  amountFormat: "###,###,###.00",
  visualElements: ["CG", "default"],
  separator: "|",
};

const iconOptions = {
  iconExtension: "svg",
  defaultAssetExtension: "svg",
  defaultAssetName: "category-default",
  defaultAssetType: "cg",
};

const describeList = (
  comments: { txAmountComment?: string; txDateComment?: string } = {},
  visualElements = commonOptions.visualElements,
): TransactionListConfiguration => ({
  configOptions: { ...commonOptions, visualElements, ...iconOptions },
  dataSourceMap: {
    txId: "id",
    txName: "transaction",
    txDate: "date",
    txTimeStamp: "date",
    txAmount: "amount",
    txAccountName: "accountNumber",
    txIcon: "visualElementType",
    txMode: "mode",
    ...comments,
    txSeparator: "separator",
    txCurrency: "currencyCd",
    txIconExtension: "iconExtension",
    txAssetType: "assetType",
    txAssetsOrder: "assetsOrderArray",
  },
  visualElementsColumnMap,
});

const amountComment = { txAmountComment: "amountComment" };
const dateComment = { txDateComment: "dateComment" };

/** The configuration of a block by its type and sub-type. Shared by all stories: readers never change it. */
export const blockConfigObjectMapping: Record<string, Record<string, unknown> | undefined> = {
  tranList: {
    basic: describeList(),
    dateAndAmountComment: describeList({ ...amountComment, ...dateComment }, [
      "logo",
      "CG",
      "direction",
      "default",
    ]),
    amountComment: describeList(amountComment),
    dateComment: describeList(dateComment),
    feedback: {
      configOptions: { ...commonOptions, account: false },
      dataSourceMap: {
        txName: "transaction",
        txDate: "date",
        txAmount: "amount",
        txIcon: "visualElementType",
      },
      visualElementsColumnMap,
    } satisfies TransactionListConfiguration,
  },
};

export const getConfigObject = (type: string, subType = "basic") =>
  blockConfigObjectMapping[type]?.[subType || "basic"];

/** Lets a project replace the configurations of a block type. */
export function setConfigObject(type: string, bySubType?: Record<string, unknown>) {
  blockConfigObjectMapping[type] = bySubType;
}
