import { session } from "../session/session";
import { type SettingsLayer, settings } from "../settings/project-settings";
import { initialize } from "./initialize";
import { requests, urls } from "./requests";
import { startWidget } from "./start-widget";

/**
 * The object that hosts call. They check whether it has an operation, so all operations are members of the object
 * itself.
 */
export const quorvane = Object.assign(session, requests, {
  urls,
  initialize,
  startWidget,

  getConfig: () => session.config,
  /** The device type of the latest start. */
  getDeviceType: () => session.config.deviceType,
  getJSBridge: () => session.eventsDelegate,
  getSkinController: () => session.skinController,
  getProjectConfigValue: (key: string) => settings.getConfig(key),
  setProjectConfiguration: (layer: SettingsLayer) => settings.setConfig(layer),

  /** Called by the host with the reply to a request. */
  handlePServerResponse(reply: unknown, requestId?: string) {
    session.pserverProxy?.handlePServerResponse?.(reply, requestId);
  },
});
