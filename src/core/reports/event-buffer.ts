import { session } from "../api/session";
import { settings } from "../settings/project-settings";
import { storySettings } from "../settings/story-settings";
import { isTrue } from "../tools/flags";
import { hasOwn } from "../tools/own-entries";
import type { ReportEvent, ReportQueue } from "./report-message";

interface WaitingReport {
  eventData: ReportEvent;
  onSuccessCallback?: unknown;
  onErrorCallback?: unknown;
}

/** Names under which the server knows some reports. */
const sentTypes: Record<string, string> = {
  "account-selector": "AccountSelector",
  "bar-chart": "BarChart",
  "pie-chart": "PieChart",
  tabs: "Button",
  buttons: "Button",
  Navigation: "NavigateButton",
};

/** After these the customer may leave the page at any moment. */
const urgentTypes = ["Navigation", "BudgetCategoryActivation", "BudgetCategoryDeActivation", "BudgetAmount"];

const contentOf = ({ eventData }: WaitingReport) => JSON.stringify(eventData.eventMessage.eventInfo);

/** Collects reports and sends them together, every two seconds or as soon as one is urgent. */
export class EventBuffer implements ReportQueue {
  readonly sendEventsTypesMapping = sentTypes;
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

  /** A report that still waits is not queued again; one that was sent only counts where the message asks for it. */
  shouldSendEvent(eventData: ReportEvent) {
    const content = contentOf({ eventData });
    const known = isTrue(eventData.eventMessage.checkInPastEvent)
      ? [...this.pastEvents, ...this.eventToSend]
      : this.eventToSend;
    return !known.some((report) => contentOf(report) === content);
  }

  /** Sends everything that waits in one request. Failures are ignored. */
  sendEvents() {
    const waiting = this.eventToSend;
    const first = waiting[0]?.eventData.eventMessage;
    if (!first) return;
    this.eventToSend = [];
    const eventsInfoList = waiting.map(({ eventData }) => {
      const { eventInfo } = eventData.eventMessage;
      if (hasOwn(sentTypes, eventInfo.type)) eventInfo.type = sentTypes[eventInfo.type] ?? eventInfo.type;
      return eventInfo;
    });
    this.pastEvents.push(...waiting);
    // A message of the host's own has no version. Without any, the request has that of all others.
    const versions = waiting.map(({ eventData }) => eventData.eventMessage.protocolVersion);
    const protocolVersion = versions.find(Boolean);
    session.pserverProxy?.notifyEvent({
      type: first.type,
      lang: storySettings.getConfig("lang"),
      ...(protocolVersion && { protocolVersion }),
      eventsInfoList,
    });
  }
}
