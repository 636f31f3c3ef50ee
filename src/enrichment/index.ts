/** Lists of transactions that customers can put right, which only one build has. */
import type { BlockFamily } from "#story";
import { EnrichedList } from "./enriched-list";
import { enrichedListTemplates } from "./list-templates";
import { editorTemplates } from "./templates";

export { editTransaction } from "./transaction-editor";

export const enrichmentFamily: BlockFamily = {
  // The catalog's first version of lists is this one here.
  classes: { TransactionListBlockTL1: EnrichedList, ZevTransactionListBlockTL1: EnrichedList },
  templates: { ...enrichedListTemplates, ...editorTemplates },
};
