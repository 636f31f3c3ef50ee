import { quorvane } from "../api/quorvane";
import { settings } from "../settings/project-settings";
import { isGiven } from "../tools/flags";
import { hasOwn } from "../tools/own-entries";
import { type EventMessage, ReportMessage } from "./report-message";

/** What a widget or block knows of a report. The ids may be left out: the widget that opened the insight gave them. */
export interface ReportEventParams {
  type?: string;
  value?: unknown;
  insightId?: string;
  instanceId?: string;
  userId?: string;
  eventType?: string;
  checkInPastEvent?: unknown;
  protocolVersion?: string;
}

/** The server reads the two ids of a start the other way round. */
export const reportIds = ({ insightId = "", instanceId = "" }: ReportEventParams) => ({
  insightId: instanceId,
  instanceId: insightId,
});

/** Reports what the customer does. It remembers who the customer is and which insight is open. */
export class Reporter extends ReportMessage {
  readonly params = {
    eventType: "sendEvents",
    checkInPastEvent: "false" as unknown,
    protocolVersion: "",
    userId: "",
    type: "",
    value: "" as unknown,
    insightId: "",
    instanceId: "",
  };

  /** Sends one report. */
  report(params: ReportEventParams) {
    this.setValue(params);
    this.notifyEvent();
    if (settings.read("analytics")) this.notifyAnalyticsEvent();
  }

  setValue(params: ReportEventParams) {
    if (typeof params !== "object" || params === null) return false;
    // A new report must not carry the value of the one before it.
    if (isGiven(params.type)) this.params.value = "";
    for (const [key, value] of Object.entries(params)) {
      if (hasOwn(this.params, key) && isGiven(value)) Object.assign(this.params, { [key]: value });
    }
  }

  createMessage(): EventMessage {
    const { eventType, userId, checkInPastEvent, protocolVersion, type, value, insightId, instanceId } =
      this.params;
    return {
      type: eventType,
      userId,
      checkInPastEvent,
      protocolVersion,
      eventInfo: {
        type,
        eventDateTime: this.getFormattedDate(),
        params: { value, insightId, instanceId },
      },
    };
  }

  notifyEvent() {
    quorvane.notifyEvent({ eventMessage: this.createMessage() });
  }

  notifyAnalyticsEvent() {
    quorvane.sendWidgetEvent(null, { eventType: "analytics" });
  }

  /** The moment in UTC, as in 3/5/2021 9:7:3. */
  getFormattedDate() {
    const now = new Date();
    const date = [now.getUTCMonth() + 1, now.getUTCDate(), now.getUTCFullYear()].join("/");
    return `${date} ${[now.getUTCHours(), now.getUTCMinutes(), now.getUTCSeconds()].join(":")}`;
  }
}

export const reporter = new Reporter();
