/*
 * Checks a host's configuration, copies it, and runs a "master" controller in the chosen element
 * once `initialize` has called back. Success and failure both lead to `startController`, so a
 * failed first request still shows a widget.
 */
import { logger } from "../log";
import { elementOf } from "../page/elements";
import type { StartConfig } from "../session/host";
import { settings } from "../settings/project-settings";
import { storySettings } from "../settings/story-settings";
import { isPlainMap } from "../tools/own-entries";
import { initialize } from "./initialize";
import { runWidget } from "./running-widgets";
import { mergeConfig } from "./start-configuration";
import { widgetFactory } from "./widget-factory";

/** Shows a widget. Hosts start everything with this function. */
export function startWidget(given: StartConfig) {
  if (!given) throw new Error("quorvane.startWidget Error: invalid widget configuration object");
  const container = given.el ? elementOf(given.el) : document.body;
  // Thrown before `initialize`, so a wrong `el` changes nothing in the session.
  if (!container) throw new Error("quorvane.startWidget Error: the page has no element for 'el'");
  // The host's bridge has already decoded the replies.
  const config = mergeConfig({}, { ...given, base64EncodeResponse: false });
  // An explicit false stays; a null was dropped by the merge and gets the default.
  config.filter ??= given.widgetType !== "teaser-widget-carousel";
  initialize(
    config,
    (reply) => {
      // Must precede `startController`, which makes the story settings use the project settings.
      if (isPlainMap(reply?.projectConfiguration)) settings.setConfig(reply.projectConfiguration);
      startController(config, container);
    },
    (error) => {
      logger.debug("Failed to call initQuorvane");
      // Only the text "timeout" sets the flag; a failed reply gives false.
      startController({ ...config, isServerSilent: error === "timeout" }, container);
    },
  );
}

function startController(config: StartConfig, container: Element) {
  storySettings.useProjectSettings();
  runWidget(widgetFactory.createWidget("master", config), container);
}
