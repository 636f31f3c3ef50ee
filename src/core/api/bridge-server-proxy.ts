import { logger } from "../log";
import type { FailureCallback, ReplyCallback, RequestOptions } from "../session/server-messages";
import { session } from "../session/session";
import { encodeBase64 } from "../tools/base64";
import { createNetworkError, HttpServerProxy } from "./http-server-proxy";
import { limitWait } from "./limit-wait";

interface PendingRequest {
  type: string;
  onSuccess?: ReplyCallback;
  onError?: FailureCallback;
  timer?: ReturnType<typeof setInterval>;
}

/**
 * Shared by all starts of the page: a later start makes a new proxy, which must still find the callers of earlier
 * requests.
 */
const pendingRequests = new Map<string, PendingRequest>();
const lastTimes = new Map<string, number>();

/** The type of a request that still waits for its reply. */
export const typeOfRequest = (id = "") => pendingRequests.get(id)?.type;

/** The host returns the reply with this id. Ids are unique, also for two requests in the same millisecond. */
function createRequestId(type: string) {
  const time = Math.max(Date.now(), (lastTimes.get(type) ?? 0) + 1);
  lastTimes.set(type, time);
  return encodeBase64(`reqQuorvane${type}${time}`);
}

let isBridgeReportedMissing = false;

/** Sends requests through the host's app: its bridge takes a request and later returns the reply by id. */
export class BridgeServerProxy extends HttpServerProxy {
  readonly sentRequestsTypeToCallbacks = pendingRequests;

  override getData(
    { postData, isAwaited }: RequestOptions,
    onSuccess?: ReplyCallback,
    onFailure?: FailureCallback,
    omitCommonFields?: boolean,
  ) {
    const bridge = session.eventsDelegate;
    if (!bridge?.sendRequestToPServer) {
      if (!isBridgeReportedMissing) {
        isBridgeReportedMissing = true;
        logger.error(
          "Requests fail: they need event-delegate.js, or a 'pDelegate' with 'sendRequestToPServer'",
        );
      }
      this.onError(onFailure, createNetworkError());
      return;
    }
    const id = createRequestId(postData.type);
    const timer = isAwaited ? limitWait(() => this.giveUp(id)) : undefined;
    // A bridge may answer before it returns.
    this.registerRequestById(id, postData.type, onSuccess, onFailure, timer);
    try {
      bridge.sendRequestToPServer({ ...this.requestHeaders }, this.compose(postData, omitCommonFields), id);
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
    pendingRequests.set(id, { type, onSuccess, onError, timer });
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

  /** Fails a request that got no reply in time. A reply that comes later is ignored. */
  private giveUp(requestId: string) {
    const request = this.takeRequest(requestId);
    if (!request) return;
    this.onError(request.onError, "timeout");
    logger.error(`'${request.type}' got no reply with its id in time`);
  }

  private takeRequest(requestId: string) {
    const request = pendingRequests.get(requestId);
    pendingRequests.delete(requestId);
    clearInterval(request?.timer);
    return request;
  }
}
