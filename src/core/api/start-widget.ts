import { logger } from "../log";
import { elementOf } from "../page/elements";
import type { StartConfig } from "../session/host";
import type { Widget } from "../session/widgets";
import { settings } from "../settings/project-settings";
import { storySettings } from "../settings/story-settings";
import { isPlainMap } from "../tools/own-entries";
import { initialize } from "./initialize";
import { mergeConfig } from "./start-configuration";
import { widgetFactory } from "./widget-factory";

/** Shows a widget. Hosts start everything with this function. */
export function startWidget(given: StartConfig) {
  if (!given) throw new Error("quorvane.startWidget Error: invalid widget configuration object");
  const container = given.el ? elementOf(given.el) : document.body;
  if (!container) throw new Error("quorvane.startWidget Error: the page has no element for 'el'");
  // The host's bridge has already decoded the replies.
  const config = mergeConfig({}, { ...given, base64EncodeResponse: false });
  config.filter ??= given.widgetType !== "teaser-widget-carousel";
  initialize(
    config,
    (reply) => {
      if (isPlainMap(reply?.projectConfiguration)) settings.setConfig(reply.projectConfiguration);
      startController(config, container);
    },
    (error) => {
      logger.debug("Failed to call initQuorvane");
      startController({ ...config, isServerSilent: error === "timeout" }, container);
    },
  );
}

/** The controllers of the running widgets, by the element in which the host started them. */
const runningWidgets = new Map<Element, Widget>();

/** The controller of what an element shows. */
export const findRunningWidget = (container: Element) => runningWidgets.get(container);

const isOtherCustomer = (one?: StartConfig, other?: StartConfig) =>
  Boolean(one?.userId && other?.userId) && String(one?.userId) !== String(other?.userId);

function startController(config: StartConfig, container: Element) {
  storySettings.useProjectSettings();
  const master = widgetFactory.createWidget("master", config);
  for (const [earlierContainer, earlier] of runningWidgets) {
    const isReplaced = !earlierContainer.isConnected || container.contains(earlierContainer);
    // All requests are now sent for this customer, so what another one has left elsewhere on the page is removed.
    const isLeft = isOtherCustomer(earlier.config, config) && !earlierContainer.contains(container);
    if (!isReplaced && !isLeft) continue;
    runningWidgets.delete(earlierContainer);
    earlier.stop?.();
    if (!isReplaced) earlierContainer.replaceChildren();
  }
  runningWidgets.set(container, master);
  master.start(container);
}
