import { chartPublicNames } from "#charts";
import { setUpWidgets } from "#core";
import { processingGlobals, processingPublicNames } from "#processing";
import { skinPublicNames } from "#skin";
import type { MarkupOptions } from "#story";
import { widgetPublicNames } from "#widgets";
import { publish } from "./publish";
import { setUpStories } from "./stories";
import { hangUpTeaserSetUp, publishTeasers } from "./teasers";

/** A host may hang up a skin of its own in place of ours: every start from then on has it. */
function createSkinController() {
  const { Quorvane } = globalThis as unknown as { Quorvane: { story: typeof skinPublicNames } };
  return new Quorvane.story.skinController();
}

/** The second script of a build: what all of them share, for hosts and for every start. */
export function publishWidgets(markup: MarkupOptions) {
  publish(processingPublicNames);
  publish(chartPublicNames);
  Object.assign(globalThis, processingGlobals);
  setUpStories(markup);
  publish({ story: skinPublicNames, UI: widgetPublicNames });
  publishTeasers();
  setUpWidgets({ createSkinController, setUpTeasers: hangUpTeaserSetUp });
}
