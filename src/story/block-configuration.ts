/*
 * Holds the display options and field mappings of transaction lists, one configuration for each
 * sub-type. `describeList` builds most of them from shared constants when the module loads, and
 * `getConfigObject` looks them up in a mutable table. `setConfigObject` changes that table, so it
 * affects only later lookups.
 */
import { defaultPicture } from "#core";
import type { TransactionListConfiguration } from "#processing";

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

const { defaultAssetExtension, defaultAssetName } = defaultPicture;

const iconOptions = {
  iconExtension: "svg",
  defaultAssetExtension,
  defaultAssetName,
  defaultAssetType: "cg",
};

/**
 * The outer objects are new on each call, but the column map and the default `visualElements`
 * array are shared between sub-types. A change to either would show up in several configurations.
 * Comment fields that aren't passed are absent from `dataSourceMap`.
 */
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

/** The configuration of blocks by type and sub-type. All stories share it, so it must not be changed. */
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
        txCurrency: "currencyCd",
      },
      visualElementsColumnMap,
    } satisfies TransactionListConfiguration,
  },
};

/**
 * The default value covers only undefined; the `||` also turns an empty sub-type into "basic". An
 * unknown sub-type gives undefined and doesn't fall back to "basic".
 */
export const getConfigObject = (type: string, subType = "basic") =>
  blockConfigObjectMapping[type]?.[subType || "basic"];

/** Lets a project replace the configurations of a block type. */
export function setConfigObject(type: string, bySubType?: Record<string, unknown>) {
  // Replaces the whole type without merging: after a call with only `basic`, a lookup of
  // "feedback" gives undefined. Without `bySubType`, the type has no configurations left.
  blockConfigObjectMapping[type] = bySubType;
}
