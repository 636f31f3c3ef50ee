import type { ReportEvent, ReportQueue } from "../session/reports";
import { session } from "../session/session";
import { settings } from "../settings/project-settings";
import { storySettings } from "../settings/story-settings";
import { isTrue } from "../tools/flags";
import { hasOwn } from "../tools/own-entries";

interface WaitingReport {
  eventData: ReportEvent;
  onSuccessCallback?: unknown;
  onErrorCallback?: unknown;
}

/** Types that have another name on the server. */
const serverTypes: Record<string, string> = {
  "account-selector": "AccountSelector",
  "bar-chart": "BarChart",
  "pie-chart": "PieChart",
  tabs: "Button",
  buttons: "Button",
  Navigation: "NavigateButton",
};

/** These are sent at once, since the customer may leave the page right after them. */
const urgentTypes = ["Navigation", "BudgetCategoryActivation", "BudgetCategoryDeActivation", "BudgetAmount"];

const ignore = () => {};

const reportContent = ({ eventData }: WaitingReport) => JSON.stringify(eventData.eventMessage.eventInfo);

/** Collects reports, and sends them together every two seconds, or at once if one is urgent. */
export class EventBuffer implements ReportQueue {
  readonly sendEventsTypesMapping = serverTypes;
  readonly pastEvents: WaitingReport[] = [];
  eventToSend: WaitingReport[] = [];
  readonly eventDelayInterval = settings.read("eventDelayInterval");
  intervalId?: ReturnType<typeof setInterval>;

  start() {
    this.intervalId = setInterval(() => this.sendEvents(), this.eventDelayInterval);
  }

  stop() {
    clearInterval(this.intervalId);
  }

  addEventToSend(eventData: ReportEvent, onSuccessCallback?: unknown, onErrorCallback?: unknown) {
    if (!this.shouldSendEvent(eventData)) return;
    this.eventToSend.push({ eventData, onSuccessCallback, onErrorCallback });
    if (urgentTypes.includes(eventData.eventMessage.eventInfo.type)) this.sendEvents();
  }

  /**
   * A report that equals a waiting one is not queued again. With `checkInPastEvent`, reports that were already sent
   * count too.
   */
  shouldSendEvent(eventData: ReportEvent) {
    const content = reportContent({ eventData });
    const known = isTrue(eventData.eventMessage.checkInPastEvent)
      ? [...this.pastEvents, ...this.eventToSend]
      : this.eventToSend;
    return !known.some((report) => reportContent(report) === content);
  }

  /** Sends all waiting reports in one request. Failures are ignored. */
  sendEvents() {
    const waiting = this.eventToSend;
    const first = waiting[0]?.eventData.eventMessage;
    if (!first) return;
    this.eventToSend = [];
    const eventsInfoList = waiting.map(({ eventData }) => {
      const { eventInfo } = eventData.eventMessage;
      if (hasOwn(serverTypes, eventInfo.type)) eventInfo.type = serverTypes[eventInfo.type] ?? eventInfo.type;
      return eventInfo;
    });
    this.pastEvents.push(...waiting);
    // Messages created by hosts have no version. If none has one, the request gets the usual version.
    const versions = waiting.map(({ eventData }) => eventData.eventMessage.protocolVersion);
    const protocolVersion = versions.find(Boolean);
    const request = {
      type: first.type,
      lang: storySettings.getConfig("lang"),
      ...(protocolVersion && { protocolVersion }),
      eventsInfoList,
    };
    // Proxies of hosts call one of the two.
    session.pserverProxy?.notifyEvent(request, ignore, ignore);
  }
}
