// Scripts are smaller when our own modules follow each other, without a library between them.
import "jsep";
import "d3-shape";

import "../look";
import { blockFamilies } from "#blocks";
import { setUpWidgets } from "#core";
import { addFamilies, type BlockFamily } from "#story";
import { setUpTeasers } from "#teasers";
import { publish } from "./publish";
import { pageNames, widgetNames } from "./widget-names";

/** A host may put a skin of its own instead of ours: every start from then on has it. */
function createSkinController() {
  const { Quorvane } = globalThis as unknown as { Quorvane: typeof widgetNames };
  return new Quorvane.story.skinController();
}

/** Every start has a set-up of cards of its own, made from the class on the page, and puts it there for the host. */
function publishTeaserSetUp() {
  const { SkinSetup } = globalThis as unknown as typeof pageNames;
  Object.assign(globalThis, { skinSetup: setUpTeasers(SkinSetup) });
}

/** The second script of a build: what all of them share, and the families of blocks that only this one has. */
export function publishWidgets(...ownFamilies: BlockFamily[]) {
  const families = [...blockFamilies, ...ownFamilies];
  addFamilies(families);
  for (const { classes, processors } of families) {
    publish({ story: { ...classes }, processor: { ...processors } });
  }
  publish(widgetNames);
  Object.assign(globalThis, pageNames);
  setUpWidgets({ createSkinController, setUpTeasers: publishTeaserSetUp });
}
