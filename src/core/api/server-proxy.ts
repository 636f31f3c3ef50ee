import { logger } from "../log";
import { settings } from "../settings/project-settings";
import { decodeBase64 } from "../tools/base64";
import { isTrue } from "../tools/flags";
import { deepMerge } from "../tools/merge";
import { isPlainMap, type PlainMap } from "../tools/own-entries";
import type {
  FailureCallback,
  ReplyCallback,
  RequestOptions,
  ServerProxy,
  ServerReply,
  ServerRequest,
  StartConfig,
} from "./contracts";
import { doAjaxPost } from "./network";
import { session } from "./session";

/** Stands in for a reply that could not be had or read. */
export const createNetworkError = (): ServerReply => ({
  ok: false,
  status: "600",
  statusMessage: "A network error occurred - check your network and try again.",
});

/** What both ways to the server share, and the plain one: each request is posted by HTTP. */
export class PServerProxy implements ServerProxy {
  pserverURL = "";
  servletName = "";
  readonly requestHeaders: Record<string, string> = { "Content-Type": "application/json; charset=UTF-8" };
  /** What every request says besides its own fields. */
  readonly postData: PlainMap = {};
  readonly config: StartConfig = {};
  base64EncodeResponse = true;

  /** The first start decides; later ones change only whose requests these are. */
  start(config: StartConfig) {
    deepMerge(this.config, config);
    for (const key of ["protocolVersion", "lang", "deviceType"]) {
      if (config[key]) this.postData[key] = config[key];
    }
    deepMerge(this.requestHeaders, config.requestHeaders);
    this.setIdentity(config);
    this.pserverURL = config.pserverUrl ?? "";
    if (config.base64EncodeResponse !== undefined)
      this.base64EncodeResponse = isTrue(config.base64EncodeResponse);
  }

  setIdentity({ userId, jwt, requestHeaders }: StartConfig) {
    const headers = this.requestHeaders;
    if (userId) headers.authToken = userId;
    const authorization = jwt ? `Bearer ${jwt}` : requestHeaders?.Authorization;
    if (authorization) headers.Authorization = authorization;
    else delete headers.Authorization;
  }

  getData(
    { postData, requestParams }: RequestOptions,
    onSuccess?: ReplyCallback,
    onFailure?: FailureCallback,
  ) {
    const parameters = requestParams ? `?${new URLSearchParams(requestParams)}` : "";
    const url = this.pserverURL + this.servletName + parameters;
    logger.debug(`---request url: ${url} data: ${postData.type}`);
    doAjaxPost(url, JSON.stringify(this.compose(postData)), {
      dataType: this.base64EncodeResponse ? "text" : "json",
      headers: this.requestHeaders,
      onSuccess: (reply) => this.receive(reply, onSuccess, onFailure),
      onFailure: (_request, status) => {
        logger.error(status);
        this.onError(onFailure, status);
      },
    });
  }

  notifyEvent(request: ServerRequest, onSuccess?: ReplyCallback, onFailure?: FailureCallback) {
    this.getData({ postData: request }, onSuccess, onFailure);
  }

  /** The host hears of every failed request, also of those whose callers don't care. */
  onError(onFailure: FailureCallback | undefined, error: unknown) {
    try {
      session.eventsDelegate?.sessionError?.(error);
    } finally {
      onFailure?.(error);
    }
  }

  protected compose(request: ServerRequest, isBare = false): ServerRequest {
    const ctxId = settings.getApiCtxId(request.type, this.config.ctxId);
    return { ...(isBare ? {} : this.postData), ...request, ctxId };
  }

  /** Gives a reply to whom it belongs: one that cannot be read, or that says so itself, is a failure. */
  protected receive(received: unknown, onSuccess?: ReplyCallback, onFailure?: FailureCallback) {
    const reply = this.read(received);
    if (isPlainMap(reply) && isSuccess(reply)) onSuccess?.(reply);
    else this.onError(onFailure, reply);
  }

  private read(reply: unknown): unknown {
    if (typeof reply !== "string" || reply === "") return reply;
    try {
      return JSON.parse(this.base64EncodeResponse ? decodeBase64(reply) : reply);
    } catch {
      return createNetworkError();
    }
  }
}

const isSuccess = ({ ok, status }: ServerReply) => isTrue(ok) || status === 200 || status === "200";
