/*
 * Holds messages for the server as plain objects, which setters fill in and `getJsonMessageEvent`
 * turns into text.
 */
import type { EventInfo } from "../session/reports";
import { isOn } from "../tools/flags";
import type { PlainMap } from "../tools/own-entries";

/** The base of messages that report something to the server. */
export class ReportMessage {
  eventMessage: { type: string; eventInfo: Partial<EventInfo>; checkInPastEvent: boolean } = {
    type: "sendEvents",
    eventInfo: {},
    checkInPastEvent: true,
  };

  setParam(name: string, value: unknown) {
    const { params } = this.eventMessage.eventInfo;
    // The base message has no `params`, so this throws until a subclass supplies them.
    if (!params) throw new Error(`This message takes no parameter '${name}'`);
    params[name] = value;
  }

  getJsonMessageEvent() {
    return JSON.stringify(this.eventMessage);
  }

  onSuccessCallback() {}
  onErrorCallback() {}
}

/** Reports that the customer has turned insights on or off. */
export class ConsentMessage extends ReportMessage {
  /**
   * Replaces the whole base message, and its `params` map is what lets `setParam` work here.
   */
  override eventMessage = {
    type: "sendEvents",
    eventInfo: { type: "opt-in", params: {} as PlainMap },
    checkInPastEvent: false,
  };

  setOptInParam(isOptIn: unknown) {
    this.setParam("isOptIn", isOn(isOptIn) ? "in" : "out");
  }

  setSentTime() {
    // Stored as a `Date`; `JSON.stringify` later writes it as an ISO string in UTC.
    this.setParam("timestamp", new Date());
  }
}
