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
  const container = given.el ? elementOf(given.el) : document.body;
  if (!container) throw new Error("quorvane.startWidget Error: the page has no element for 'el'");
  // The bridge decodes replies, so nobody else must.
  const config = mergeConfig({}, { ...given, base64EncodeResponse: false });
  config.filter ??= given.widgetType !== "teaser-widget-carousel";
  initialize(
    config,
    (reply) => {
      if (isPlainMap(reply?.projectConfiguration)) settings.setConfig(reply.projectConfiguration);
      startMaster(config, container);
    },
    (error) => {
      logger.debug("Failed to call initQuorvane");
      startMaster({ ...config, isServerSilent: error === "timeout" }, container);
    },
  );
}

/** The widgets that run in this page, by the element that a host gave them. */
const runningWidgets = new Map<Element, Widget>();

/** The widget of a type that was started last, if it is still on the page. */
export function findRunningWidget(widgetType: string) {
  const widgets = [...runningWidgets.values()].map((master) => master.findWidget?.(widgetType));
  return widgets.filter(Boolean).pop();
}

function startMaster(config: StartConfig, container: Element) {
  storySettings.followProject();
  const master = widgetFactory.createWidget("master", config);
  for (const [earlierContainer, earlier] of runningWidgets) {
    if (earlierContainer.isConnected && !container.contains(earlierContainer)) continue;
    runningWidgets.delete(earlierContainer);
    earlier.stop?.();
  }
  runningWidgets.set(container, master);
  master.start(container);
}
