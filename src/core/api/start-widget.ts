import { logger } from "../log";
import { elementOf } from "../page/elements";
import { settings } from "../settings/project-settings";
import { storySettings } from "../settings/story-settings";
import { isPlainMap } from "../tools/own-entries";
import type { StartConfig } from "./host";
import { initialize } from "./initialize";
import { mergeConfig } from "./start-configuration";
import { widgetFactory } from "./widget-factory";
import type { Widget } from "./widgets";

/** Shows a widget: the one way in for hosts. */
export function startWidget(given: StartConfig) {
  if (!given) throw new Error("quorvane.startWidget Error: invalid widget configuration object");
  const place = given.el ? elementOf(given.el) : document.body;
  if (!place) throw new Error("quorvane.startWidget Error: the page has no element for 'el'");
  // The bridge decodes replies, so nobody else must.
  const config = mergeConfig({}, { ...given, base64EncodeResponse: false });
  config.filter ??= given.widgetType !== "teaser-widget-carousel";
  initialize(
    config,
    (reply) => {
      if (isPlainMap(reply?.projectConfiguration)) settings.setConfig(reply.projectConfiguration);
      startMaster(config, place);
    },
    () => {
      logger.debug("Failed to call initQuorvane");
      startMaster(config, place);
    },
  );
}

/** The widgets that run in this page, by the element that a host gave them. */
const masters = new Map<Element, Widget>();

function startMaster(config: StartConfig, place: Element) {
  storySettings.followProject();
  const master = widgetFactory.createWidget("master", config);
  for (const [earlierPlace, earlier] of masters) {
    if (earlierPlace.isConnected && !place.contains(earlierPlace)) continue;
    masters.delete(earlierPlace);
    earlier.stop?.();
  }
  masters.set(place, master);
  master.start(place);
}
