import { type HostBridge, type NavigationData, quorvane, type ReportEvent } from "#core";

/** Records what stories send: actions and links to the host, reports to the server. */
export function recordCalls() {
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
