import type { EventMessage } from "../session/reports";
import { session } from "../session/session";
import { settings } from "../settings/project-settings";
import { isGiven } from "../tools/flags";
import { hasOwn } from "../tools/own-entries";
import { ReportMessage } from "./report-message";

/** The values of a report. Ids may be left out: the widget that opened the insight has already set them. */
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

/** In reports, the server expects the two ids of a start swapped. */
export const reportIds = ({ insightId = "", instanceId = "" }: ReportEventParams) => ({
  insightId: instanceId,
  instanceId: insightId,
});

/** Reports the actions of the customer. It remembers the customer and the open insight. */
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
    // A new report must not keep the value of the previous one.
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
    session.notifyEvent({ eventMessage: this.createMessage() });
  }

  notifyAnalyticsEvent() {
    session.sendWidgetEvent(null, { eventType: "analytics" });
  }

  /** The current time in UTC, as in 3/5/2021 9:7:3. */
  getFormattedDate() {
    const now = new Date();
    const date = [now.getUTCMonth() + 1, now.getUTCDate(), now.getUTCFullYear()].join("/");
    return `${date} ${[now.getUTCHours(), now.getUTCMinutes(), now.getUTCSeconds()].join(":")}`;
  }
}

export const reporter = new Reporter();
