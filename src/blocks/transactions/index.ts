import type { BlockFamily } from "#story";
import { TransactionListBlockTL1, TransactionListBlockTL6, TransactionsListBlock } from "./transaction-list";
import { transactionListTemplates } from "./transaction-list-templates";

export {
  type ListAdditions,
  type ShownTransactions,
  transactionListTemplates,
} from "./transaction-list-templates";
export { TransactionListBlockTL1 };

export const transactionsFamily: BlockFamily = {
  classes: { TransactionsListBlock, TransactionListBlockTL1, TransactionListBlockTL6 },
  templates: transactionListTemplates(),
};
