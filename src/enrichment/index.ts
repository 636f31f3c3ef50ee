/** Lists of transactions that customers can correct. Only one build has them. */
import { type BlockFamily, versionClasses } from "#story";
import { EnrichedList } from "./enriched-list";
import { enrichedListTemplates } from "./list-templates";
import { editorTemplates } from "./templates";

export { editTransaction } from "./transaction-editor";

export const enrichmentFamily: BlockFamily = {
  // Replaces the catalog's first version of transaction lists.
  classes: versionClasses(EnrichedList, {
    TransactionListBlockTL1: { template: "tl1" },
    ZevTransactionListBlockTL1: { template: "tl1" },
  }),
  templates: { ...enrichedListTemplates, ...editorTemplates },
  emptyContext: { tableObject: [], configObject: { configOptions: {} }, remoteAssetsConfig: {} },
};
