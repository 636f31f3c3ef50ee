import { enrichmentFamily } from "#enrichment";
import { publishWidgets } from "../publish-widgets";

publishWidgets(enrichmentFamily);
