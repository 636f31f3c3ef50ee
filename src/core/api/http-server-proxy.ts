import { logger } from "../log";
import type { StartConfig } from "../session/host";
import type {
  FailureCallback,
  ReplyCallback,
  RequestOptions,
  ServerProxy,
  ServerReply,
  ServerRequest,
} from "../session/server-messages";
import { session } from "../session/session";
import { settings } from "../settings/project-settings";
import { storySettings } from "../settings/story-settings";
import { decodeBase64 } from "../tools/base64";
import { isTrue } from "../tools/flags";
import type { PlainMap } from "../tools/own-entries";
import { doAjaxPost } from "./network";

const networkErrors = new WeakSet<object>();

/** Replaces a reply that did not arrive or can't be read. The caller logs the reason. */
export function createNetworkError(): ServerReply {
  const statusMessage = "A network error occurred - check your network and try again.";
  const error = { ok: false, status: "600", statusMessage };
  networkErrors.add(error);
  return error;
}

export function isSuccess(reply: unknown): reply is ServerReply {
  const { ok, status } = Object(reply) as ServerReply;
  return isTrue(ok) || /^2\d\d$/.test(String(status));
}

/** Reads a reply that came as text. If it can't be read, the result is a network error. */
export function readReply(text: string, type: string | undefined, isBase64: boolean): unknown {
  try {
    return JSON.parse(isBase64 ? decodeBase64(text) : text);
  } catch {
    logger.error(`The reply to '${type}' is not JSON${isBase64 ? " in Base64" : ""}`);
    return createNetworkError();
  }
}

const contentType = { "Content-Type": "application/json; charset=UTF-8" };

/** Posts each request by HTTP. `BridgeServerProxy` extends it for apps. */
export class HttpServerProxy implements ServerProxy {
  pserverURL = "";
  servletName = "";
  readonly requestHeaders: Record<string, string> = { ...contentType };
  /** Fields that are added to every request. */
  readonly postData: PlainMap = {};
  /** Do replies come as Base64 text? */
  base64EncodeResponse = true;
  private ctxId?: string;

  /** Called for the first start. Later starts change only the customer (`setIdentity`) and the language. */
  start(config: StartConfig) {
    const { ctxId, pserverUrl, base64EncodeResponse = true, requestHeaders } = config;
    for (const key of ["protocolVersion", "deviceType"]) {
      if (config[key]) this.postData[key] = config[key];
    }
    this.ctxId = ctxId;
    this.pserverURL = pserverUrl ?? "";
    this.base64EncodeResponse = Boolean(base64EncodeResponse);
    this.setIdentity(config, requestHeaders ?? {});
  }

  /** Some banks identify the customer with headers of their own. */
  setIdentity({ userId, jwt, requestHeaders }: StartConfig, ownHeaders?: StartConfig["requestHeaders"]) {
    const headers = this.requestHeaders;
    if (ownHeaders) {
      for (const name of Object.keys(headers)) delete headers[name];
      Object.assign(headers, contentType, ownHeaders);
    }
    if (userId) headers.authToken = userId;
    const authorization = jwt ? `Bearer ${jwt}` : requestHeaders?.Authorization;
    if (authorization) headers.Authorization = authorization;
    else delete headers.Authorization;
  }

  getData(options: RequestOptions, onSuccess?: ReplyCallback, onFailure?: FailureCallback) {
    const { postData, requestParams } = options;
    const parameters = requestParams ? `?${new URLSearchParams(requestParams)}` : "";
    const url = this.pserverURL + this.servletName + parameters;
    logger.debug(`---request url: ${url} data: ${postData.type}`);
    doAjaxPost(url, JSON.stringify(this.compose(postData)), {
      dataType: "text",
      headers: this.requestHeaders,
      onSuccess: (text) => {
        const reply = this.read(text, postData.type);
        logger.debug(`---response:---\n${JSON.stringify(reply)}`);
        this.deliver(reply, postData.type, onSuccess, onFailure);
      },
      onFailure: (_request, status) => {
        this.onError(onFailure, status);
        logger.error(status);
      },
    });
  }

  notifyEvent(request: ServerRequest, onSuccess?: ReplyCallback, onFailure?: FailureCallback) {
    this.getData({ postData: request }, onSuccess, onFailure);
  }

  /** Reports every failed request to the host, even if the caller ignores failures. */
  onError(onFailure: FailureCallback | undefined, error: unknown) {
    try {
      session.eventsDelegate?.sessionError?.(error);
    } finally {
      onFailure?.(error);
    }
  }

  protected compose(request: ServerRequest, omitCommonFields = false): ServerRequest {
    const ctxId = settings.getApiCtxId(request.type, this.ctxId);
    const common = omitCommonFields ? {} : { ...this.postData, lang: storySettings.getConfig("lang") };
    return { ...common, ...request, ctxId };
  }

  protected deliver(reply: unknown, type: string, onSuccess?: ReplyCallback, onFailure?: FailureCallback) {
    if (isSuccess(reply)) {
      try {
        onSuccess?.(reply);
      } catch (failure) {
        onFailure?.(failure);
        // Last, because in an editor the logger throws.
        logger.error(`The reply to '${type}' can't be used: ${failure}`);
      }
      return;
    }
    this.onError(onFailure, reply);
    if (networkErrors.has(Object(reply))) return;
    const { ok, status } = Object(reply) as ServerReply;
    const received = JSON.stringify({ ok, status });
    logger.error(`The reply to '${type}' says neither "ok": true nor "status": "200", but ${received}`);
  }

  protected read(reply: unknown, type: string) {
    const isText = typeof reply === "string" && reply !== "";
    return isText ? readReply(reply, type, this.base64EncodeResponse) : reply;
  }
}
