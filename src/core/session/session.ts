import { logger } from "../log";
import { isOn } from "../tools/flags";
import type { HostBridge, NavigationData, StartConfig, WidgetEventParams } from "./host";
import type { ReportEvent, ReportQueue } from "./reports";
import type { ServerProxy } from "./server-messages";
import type { SkinController } from "./widgets";

/**
 * What all starts of the page share. The first start creates server proxy, bridge, event buffer and skin controller.
 * Every start adds to the configuration.
 */
export class Session {
  /** True after the first start has succeeded. */
  isInitialized = false;
  /** Hosts may set their own class before the first start. */
  pserverProxyClassName: (new () => ServerProxy) | null = null;
  /** The merged configuration of all starts so far. */
  readonly config: StartConfig = {};
  /** Stands for the current customer: it is replaced when another one starts. */
  customer = {};
  pserverProxy?: ServerProxy;
  eventsDelegate?: HostBridge;
  eventBuffer?: ReportQueue;
  skinController?: SkinController;

  // Hosts may replace the next two.

  /** Sends an event of a widget to the host. */
  sendWidgetEvent = (widget: unknown, params: WidgetEventParams | NavigationData) => {
    callHost("widgetEvent", widget, params);
  };

  /** Queues a report for the server. A host can turn all reports off, except those of navigation. */
  notifyEvent = (event: ReportEvent, onSuccess?: unknown, onFailure?: unknown) => {
    const isNavigation = event.eventMessage.eventInfo.type === "Navigation";
    if (!isNavigation && !isOn(this.config.enableNotifyEvents)) return;
    this.eventBuffer?.addEventToSend(event, onSuccess, onFailure);
  };
}

export const session = new Session();

/** Calls a method of the host's bridge. If it is missing, the customer's tap does nothing, so that is logged. */
export function callHost<Method extends "widgetEvent" | "navigateToPage" | "sessionEnded">(
  method: Method,
  ...values: Parameters<NonNullable<HostBridge[Method]>>
) {
  const bridge = session.eventsDelegate as Record<string, (...values: unknown[]) => void> | undefined;
  if (bridge?.[method]) bridge[method](...values);
  else if (bridge) logger.error(`The host's bridge has no method '${method}'`);
}

/** Is the page an editor that previews stories? */
export const isInEditor = () => Boolean(session.config.quorvEBMode);

/** Is the page its own host? Else an app shows it. Starts without a device type count as starts on the web. */
export const isOnWeb = () => (session.config.deviceType || "web") === "web";
