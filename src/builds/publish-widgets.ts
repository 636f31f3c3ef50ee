import "../look";
import { blockFamilies } from "#blocks";
import { publish, setUpWidgets } from "#core";
import { addFamilies, type BlockFamily } from "#story";
import { setUpTeasers } from "#teasers";
import { pageNames, widgetNames } from "./widget-names";

/** Our names on the page. Hosts may replace what they stand for at any time, so nothing here keeps their values. */
const page = globalThis as unknown as typeof pageNames & { Quorvane: typeof widgetNames };

const createSkinController = () => new page.Quorvane.story.skinController();

/** Each start creates a set-up of cards. Hosts expect it on the page too. */
function publishTeaserSetUp() {
  Object.assign(page, { skinSetup: setUpTeasers(page.SkinSetup) });
}

/** Starts the second script of a build. `ownFamilies` are blocks that only this build has. */
export function publishWidgets(...ownFamilies: BlockFamily[]) {
  addFamilies([...blockFamilies, ...ownFamilies]);
  publish(widgetNames);
  Object.assign(page, pageNames);
  setUpWidgets({ createSkinController, setUpTeasers: publishTeaserSetUp });
}
