/** Lists of transactions that customers can correct. Only one build has them. */
import type { BlockFamily } from "#story";
import { EnrichedList } from "./enriched-list";
import { enrichedListTemplates } from "./list-templates";
import { editorTemplates } from "./templates";

export { editTransaction } from "./transaction-editor";

export const enrichmentFamily: BlockFamily = {
  // Replaces the catalog's first version of transaction lists.
  classes: { TransactionListBlockTL1: EnrichedList, ZevTransactionListBlockTL1: EnrichedList },
  templates: { ...enrichedListTemplates, ...editorTemplates },
  emptyContext: { tableObject: [], configObject: { configOptions: {} }, remoteAssetsConfig: {} },
};
