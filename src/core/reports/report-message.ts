import { isOn } from "../tools/flags";
import type { PlainMap } from "../tools/own-entries";

/** One action of a customer, in the format of the server. */
export interface EventInfo {
  type: string;
  eventDateTime?: string;
  params?: PlainMap;
}

export interface EventMessage {
  type: string;
  userId?: string;
  /** Drop the message if an equal one was already sent? */
  checkInPastEvent?: unknown;
  protocolVersion?: string;
  eventInfo: EventInfo;
}

/** What a reporter passes to the buffer. */
export interface ReportEvent {
  eventMessage: EventMessage;
}

/** Keeps reports until they are sent. */
export interface ReportQueue {
  addEventToSend(event: ReportEvent, onSuccess?: unknown, onFailure?: unknown): void;
  sendEvents(): void;
}

/** The base of messages that report something to the server. */
export class ReportMessage {
  eventMessage: { type: string; eventInfo: Partial<EventInfo>; checkInPastEvent: boolean } = {
    type: "sendEvents",
    eventInfo: {},
    checkInPastEvent: true,
  };

  setParam(name: string, value: unknown) {
    const { params } = this.eventMessage.eventInfo;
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
  override eventMessage = {
    type: "sendEvents",
    eventInfo: { type: "opt-in", params: {} as PlainMap },
    checkInPastEvent: false,
  };

  setOptInParam(isOptIn: unknown) {
    this.setParam("isOptIn", isOn(isOptIn) ? "in" : "out");
  }

  setSentTime() {
    this.setParam("timestamp", new Date());
  }
}
