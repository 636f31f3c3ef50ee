import { publishWidgets } from "../publish-widgets";

publishWidgets({
  containerClass: "pstory-block-container",
  separateFigures: true,
  transactionEnrichment: true,
});
