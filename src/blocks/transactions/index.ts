/*
 * Ties `tranList` to the processor of tables and to its own classes and templates, and exports the
 * list's class, template builder and types for use by other modules.
 */
import { type BlockFamily, codesOf, versionClasses } from "#story";
import { TableProcessor } from "../tables/processor";
import { TransactionsListBlock } from "./transaction-list";
import { transactionListTemplates } from "./transaction-list-templates";
import { transactionVersions } from "./versions";

export {
  type ListAdditions,
  type ShownTransactions,
  transactionListTemplates,
} from "./transaction-list-templates";
export { TransactionsListBlock };

/**
 * The four sub-types other than `feedback` share this map, so a code added here works in all of
 * them.
 */
const versions = {
  ...codesOf(transactionVersions),
  "TL-2": "TransactionListBlockTL2",
  "TL-3": "TransactionListBlockTL3",
  "TL-5": "TransactionListBlockTL5",
};

/**
 * Called without additions, transactionListTemplates makes one template per sub-type of "tl1",
 * such as "pstory-block-tl1-basic".
 */
export const family: BlockFamily = {
  types: {
    tranList: {
      processor: "TableBlockProcessor",
      drawnBy: { basic: "TL-1" },
      versions: {
        basic: versions,
        dateAndAmountComment: versions,
        dateComment: versions,
        amountComment: versions,
        feedback: { "TL-FB": "FeedbackTransaction" },
      },
    },
  },
  classes: { TransactionsListBlock, ...versionClasses(TransactionsListBlock, transactionVersions) },
  processors: { TableBlockProcessor: TableProcessor },
  templates: transactionListTemplates(),
  emptyContext: { tableObject: [] },
};
