// The libraries are imported first, because scripts compress better if our own modules are next to each other.
import "jsep";
import "d3-shape";

import "../look";
import { blockFamilies } from "#blocks";
import { setUpWidgets } from "#core";
import { useTablesFormat } from "#processing";
import { addFamilies, type BlockFamily, useClassesOf } from "#story";
import { setUpTeasers } from "#teasers";
import { publish } from "./publish";
import { pageNames, widgetNames } from "./widget-names";

/** A host may replace the skin on `Quorvane.story`, so the class is looked up at each start. */
function createSkinController() {
  const { Quorvane } = globalThis as unknown as { Quorvane: typeof widgetNames };
  return new Quorvane.story.skinController();
}

/**
 * Each start creates a set-up of cards, from the class on the page, which a host may have replaced. Hosts expect it on
 * the page too.
 */
function publishTeaserSetUp() {
  const { SkinSetup } = globalThis as unknown as typeof pageNames;
  Object.assign(globalThis, { skinSetup: setUpTeasers(SkinSetup) });
}

/** Starts the second script of a build. `ownFamilies` are blocks that only this build has. */
export function publishWidgets(...ownFamilies: BlockFamily[]) {
  const families = [...blockFamilies, ...ownFamilies];
  addFamilies(families);
  for (const { classes, processors } of families) {
    publish({ story: { ...classes }, processor: { ...processors } });
  }
  publish(widgetNames);
  const { story } = (globalThis as unknown as { Quorvane: typeof widgetNames }).Quorvane;
  useClassesOf(story as unknown as Parameters<typeof useClassesOf>[0]);
  useTablesFormat(() => story.getTablesFormat());
  Object.assign(globalThis, pageNames);
  setUpWidgets({ createSkinController, setUpTeasers: publishTeaserSetUp });
}
