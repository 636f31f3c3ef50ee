import type { VersionRow } from "#story";
import type { ListTemplate } from "./transaction-list-templates";

interface ListVersion extends VersionRow {
  template: ListTemplate;
}

/** The versions differ only in their markup. */
export const transactionVersions = {
  TransactionListBlockTL1: { code: "TL-1", template: "tl1" },
  TransactionListBlockTL6: { code: "TL-6", template: "tl6" },
} satisfies Record<string, ListVersion>;
