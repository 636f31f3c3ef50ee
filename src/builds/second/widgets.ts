import type { ShownTransactions } from "#blocks";
import { type ElementLike, elementOf, publish } from "#core";
import { editTransaction, enrichmentFamily } from "#enrichment";
import { widgets } from "#skin";
import type { Story } from "#story";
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

// Earlier skins have the class of the first build.
widgets.ratings = "ZevPRatingCtrl";
publishWidgets(enrichmentFamily);
publish({ utils: { quorvModalManager } });
