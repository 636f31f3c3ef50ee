import type { BlockFamily } from "#story";
import { TableBlock, TableBlockProduct } from "./table-block";
import { tableTemplates } from "./table-templates";
import { TransactionListBlock } from "./transaction-table";
import { transactionTableTemplates } from "./transaction-table-templates";

export const tablesFamily: BlockFamily = {
  classes: { TableBlock, TableBlockProduct, TransactionListBlock },
  templates: { ...tableTemplates, ...transactionTableTemplates },
};
