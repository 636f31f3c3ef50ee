/*
 * Joins the table blocks, their processor and both sets of templates into one family. The names
 * under types have to match keys of processors and classes, as they are plain strings.
 */
import type { BlockFamily } from "#story";
import { TableProcessor } from "./processor";
import { TableBlock, TableBlockProduct } from "./table-block";
import { tableTemplates } from "./table-templates";
import { TransactionListBlock } from "./transaction-table";
import { transactionTableTemplates } from "./transaction-table-templates";

export const family: BlockFamily = {
  types: { table: { processor: "TableBlockProcessor", drawnBy: "TableBlockProduct" } },
  classes: { TableBlock, TableBlockProduct, TransactionListBlock },
  processors: { TableBlockProcessor: TableProcessor },
  templates: { ...tableTemplates, ...transactionTableTemplates },
};
