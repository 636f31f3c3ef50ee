import type { BlockFamily, MarkupOptions } from "#story";
import { TransactionListBlockTL1, TransactionListBlockTL6, TransactionsListBlock } from "./transaction-list";
import { transactionListTemplates } from "./transaction-list-templates";

export const transactionsFamily = (markup: MarkupOptions): BlockFamily => ({
  classes: { TransactionsListBlock, TransactionListBlockTL1, TransactionListBlockTL6 },
  templates: transactionListTemplates(markup),
});
