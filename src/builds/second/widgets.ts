import type { ShownTransactions } from "#blocks";
import { type ElementLike, elementOf } from "#core";
import { editTransaction, enrichmentFamily } from "#enrichment";
import type { Story } from "#story";
import { publish } from "../publish";
import { publishWidgets } from "../publish-widgets";

interface OpenRequest {
  modalId?: string;
  story: Story;
  layoutInstructions: ShownTransactions;
  clickedEl: ElementLike;
}

/** Lists written by hosts open the transaction editor through this object. */
const quorvModalManager = {
  initModal({ modalId, story, layoutInstructions, clickedEl }: OpenRequest) {
    const button = elementOf(clickedEl);
    if (button) editTransaction(story, layoutInstructions, button, modalId);
  },
};

publishWidgets(enrichmentFamily);
publish({ utils: { quorvModalManager } });
