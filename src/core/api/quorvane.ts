import type { ReportEvent } from "../reports/report-message";
import { type SettingsLayer, settings } from "../settings/project-settings";
import { isOn } from "../tools/flags";
import { callHost } from "./call-host";
import type { NavigationData, WidgetEventParams } from "./host";
import { initialize } from "./initialize";
import { requests, urls } from "./requests";
import { session } from "./session";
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

  /** Sends an event of a widget to the host. */
  sendWidgetEvent(widget: unknown, params: WidgetEventParams | NavigationData) {
    callHost("widgetEvent", widget, params);
  },

  /** Queues a report for the server. A host can turn all reports off, except those of navigation. */
  notifyEvent(event: ReportEvent, onSuccess?: unknown, onFailure?: unknown) {
    const isNavigation = event.eventMessage.eventInfo.type === "Navigation";
    if (!isNavigation && !isOn(session.config.enableNotifyEvents)) return;
    session.eventBuffer?.addEventToSend(event, onSuccess, onFailure);
  },
});
