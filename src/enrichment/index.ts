/** The transactions of a story with the customer's own tags. Only one build has them. */
import type { BlockFamily } from "#story";
import { enrichedListTemplates } from "./list-templates";

export const enrichmentFamily: BlockFamily = { classes: {}, templates: enrichedListTemplates };
