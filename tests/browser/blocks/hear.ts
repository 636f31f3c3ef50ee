import { type HostBridge, type NavigationData, quorvane, type ReportEvent } from "#core";

/** Notes what stories tell: the host of actions and places to go to, the server of what the customer did. */
export function hear() {
  const host: [string, NavigationData][] = [];
  const reports: [string, unknown][] = [];
  quorvane.eventsDelegate = {
    widgetEvent: (_block: unknown, event: NavigationData) => host.push(["widgetEvent", event]),
    navigateToPage: (event: NavigationData) => host.push(["navigateToPage", event]),
  } as unknown as HostBridge;
  quorvane.notifyEvent = ({ eventMessage: { eventInfo } }: ReportEvent) => {
    reports.push([eventInfo.type, eventInfo.params?.value]);
  };
  return { host, reports };
}
