import { logger } from "../log";
import { settings } from "../settings/project-settings";
import { encodeBase64 } from "../tools/base64";
import { createNetworkError, HttpServerProxy } from "./http-server-proxy";
import type { FailureCallback, ReplyCallback, RequestOptions } from "./server-messages";
import { session } from "./session";

interface PendingRequest {
  type: string;
  onSuccess?: ReplyCallback;
  onError?: FailureCallback;
  timer?: ReturnType<typeof setInterval>;
}

/**
 * The wait for a reply is counted in so many steps. A phone that sleeps makes none, and gets waiting replies when it
 * wakes.
 */
const steps = 10;

/** One table for the page: replies find their callers also when a later start has made a new proxy. */
const pending = new Map<string, PendingRequest>();
const lastTimes = new Map<string, number>();

/** What a request asks for, as long as it waits for its reply. */
export const typeOfRequest = (id = "") => pending.get(id)?.type;

/** The id under which the host returns a reply. No two are alike, however fast they follow each other. */
function createRequestId(type: string) {
  const time = Math.max(Date.now(), (lastTimes.get(type) ?? 0) + 1);
  lastTimes.set(type, time);
  return encodeBase64(`reqQuorvane${type}${time}`);
}

let isBridgeReportedMissing = false;

/** The way to the server that an app offers: the host's bridge takes a request and later returns the reply by id. */
export class BridgeServerProxy extends HttpServerProxy {
  readonly sentRequestsTypeToCallbacks = pending;

  override getData(
    { postData, isAwaited }: RequestOptions,
    onSuccess?: ReplyCallback,
    onFailure?: FailureCallback,
    isBare?: boolean,
  ) {
    const bridge = session.eventsDelegate;
    if (!bridge?.sendRequestToPServer) {
      if (!isBridgeReportedMissing) {
        isBridgeReportedMissing = true;
        logger.error("The host has no bridge that takes requests, so they fail");
      }
      this.onError(onFailure, createNetworkError());
      return;
    }
    const id = createRequestId(postData.type);
    const timer = isAwaited ? this.limitWait(id) : undefined;
    // A bridge may answer before it returns.
    this.registerRequestById(id, postData.type, onSuccess, onFailure, timer);
    try {
      bridge.sendRequestToPServer({ ...this.requestHeaders }, this.compose(postData, isBare), id);
    } catch (error) {
      // The widget gets a failure and stops waiting. The exception goes on to the host.
      this.handlePServerResponse(createNetworkError(), id);
      throw error;
    }
  }

  registerRequestById(
    id: string,
    type: string,
    onSuccess?: ReplyCallback,
    onError?: FailureCallback,
    timer?: PendingRequest["timer"],
  ) {
    pending.set(id, { type, onSuccess, onError, timer });
  }

  handlePServerResponse(reply: unknown, requestId = "") {
    const request = this.takeRequest(requestId);
    if (!request) {
      if (requestId) logger.debug(`No request waits for the reply with the id '${requestId}'`);
      return;
    }
    const { type, onSuccess, onError } = request;
    this.deliver(this.read(reply, type), type, onSuccess, onError);
  }

  private limitWait(requestId: string) {
    let stepsLeft = steps;
    const step = () => {
      stepsLeft -= 1;
      if (stepsLeft === 0) this.giveUp(requestId);
    };
    return setInterval(step, settings.read("replyTimeout") / steps);
  }

  /** Ends a request without a reply. One that comes later does nothing. */
  private giveUp(requestId: string) {
    const request = this.takeRequest(requestId);
    if (!request) return;
    this.onError(request.onError, "timeout");
    logger.error(`Nobody has answered '${request.type}'`);
  }

  private takeRequest(requestId: string) {
    const request = pending.get(requestId);
    pending.delete(requestId);
    clearInterval(request?.timer);
    return request;
  }
}
