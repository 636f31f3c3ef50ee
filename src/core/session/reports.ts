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
  /** Those that were sent. */
  pastEvents?: unknown[];
  addEventToSend(event: ReportEvent, onSuccess?: unknown, onFailure?: unknown): void;
  sendEvents(): void;
}
