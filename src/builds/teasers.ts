import { registerTemplates } from "#core";
import { setUpTeasers, teaserGlobals, teaserPublicNames, teaserTemplates } from "#teasers";
import { publish } from "./publish";

/** Makes cards ready: their templates, and their classes under their public names. */
export function publishTeasers() {
  registerTemplates(teaserTemplates);
  publish(teaserPublicNames);
  Object.assign(globalThis, teaserGlobals);
}

/** Every start has a set-up of cards of its own, which hosts find on the page. */
export const hangUpTeaserSetUp = () => Object.assign(globalThis, { skinSetup: setUpTeasers() });
