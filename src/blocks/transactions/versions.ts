import type { VersionRow } from "#story";

/** The versions differ only in their markup. Only skins of hosts have the templates of "tl6". */
export const transactionVersions: Record<string, VersionRow> = {
  TransactionListBlockTL1: { code: "TL-1", template: "tl1" },
  TransactionListBlockTL6: { code: "TL-6", template: "tl6" },
};
