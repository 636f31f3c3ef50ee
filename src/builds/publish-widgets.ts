import "../look/index.css";
import { blockFamilies } from "#blocks";
import { chartPublicNames } from "#charts";
import { registerTemplates, setUpWidgets } from "#core";
import { processingGlobals, processingPublicNames } from "#processing";
import { skinPublicNames } from "#skin";
import { type BlockFamily, blockClasses, storyPublicNames } from "#story";
import { setUpTeasers, teaserGlobals, teaserPublicNames } from "#teasers";
import { widgetPublicNames } from "#widgets";
import { publish } from "./publish";

/** A host may put a skin of its own in place of ours: every start from then on has it. */
function createSkinController() {
  const { Quorvane } = globalThis as unknown as { Quorvane: { story: typeof skinPublicNames } };
  return new Quorvane.story.skinController();
}

/** Every start has a set-up of cards of its own, made from the class on the page, and puts it there for the host. */
function publishTeaserSetUp() {
  const { SkinSetup } = globalThis as unknown as typeof teaserGlobals;
  Object.assign(globalThis, { skinSetup: setUpTeasers(SkinSetup) });
}

/** The second script of a build: what all of them share, and the families of blocks that only this one has. */
export function publishWidgets(...ownFamilies: BlockFamily[]) {
  for (const { classes, templates } of [...blockFamilies, ...ownFamilies]) {
    registerTemplates(templates);
    Object.assign(blockClasses, classes);
  }
  publish(chartPublicNames);
  publish(processingPublicNames);
  publish(teaserPublicNames);
  publish({ story: { ...storyPublicNames, ...blockClasses, ...skinPublicNames }, UI: widgetPublicNames });
  Object.assign(globalThis, processingGlobals, teaserGlobals);
  setUpWidgets({ createSkinController, setUpTeasers: publishTeaserSetUp });
}
