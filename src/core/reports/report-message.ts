import { isOn } from "../tools/flags";
import type { PlainMap } from "../tools/own-entries";

/** One thing that a customer did, as the server reads it. */
export interface EventInfo {
  type: string;
  eventDateTime?: string;
  params?: PlainMap;
}

export interface EventMessage {
  type: string;
  userId?: string;
  /** Is the message dropped when an equal one was sent before? */
  checkInPastEvent?: unknown;
  protocolVersion?: string;
  eventInfo: EventInfo;
}

/** What travels from a reporter to the buffer. */
export interface ReportEvent {
  eventMessage: EventMessage;
}

/** Keeps reports until they are sent. */
export interface ReportQueue {
  addEventToSend(event: ReportEvent, onSuccess?: unknown, onFailure?: unknown): void;
  sendEvents(): void;
}

/** A message for the server about the customer. */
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

/** Tells that the customer wants insights, or no longer wants them. */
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
