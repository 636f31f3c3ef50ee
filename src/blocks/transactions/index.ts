import type { BlockFamily } from "#story";
import { TableProcessor } from "../tables/processor";
import { TransactionListBlockTL1, TransactionListBlockTL6, TransactionsListBlock } from "./transaction-list";
import { transactionListTemplates } from "./transaction-list-templates";

export {
  type ListAdditions,
  type ShownTransactions,
  transactionListTemplates,
} from "./transaction-list-templates";
export { TransactionListBlockTL1 };

const versions = {
  "TL-1": "TransactionListBlockTL1",
  "TL-2": "TransactionListBlockTL2",
  "TL-3": "TransactionListBlockTL3",
  "TL-5": "TransactionListBlockTL5",
  "TL-6": "TransactionListBlockTL6",
};

export const family: BlockFamily = {
  types: {
    tranList: {
      processor: TableProcessor,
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
  classes: { TransactionsListBlock, TransactionListBlockTL1, TransactionListBlockTL6 },
  templates: transactionListTemplates(),
  emptyContext: { tableObject: [] },
};
