import type { StartConfig } from "./host";

/** A reply of the insights server. The other fields depend on the request, and are `unknown` until they are checked. */
export interface ServerReply {
  ok?: unknown;
  status?: unknown;
  statusMessage?: string;
  [key: string]: unknown;
}

/** The body of a request to the insights server. */
export interface ServerRequest {
  type: string;
  ctxId?: unknown;
  protocolVersion?: string;
  lang?: string;
  deviceType?: string;
  [key: string]: unknown;
}

export type ReplyCallback = (reply?: ServerReply) => void;
/** Gets the failed reply, or a status text if none came. */
export type FailureCallback = (error?: unknown) => void;

export interface RequestOptions {
  postData: ServerRequest;
  /** Query parameters of the address. Only requests by HTTP have them. */
  requestParams?: Record<string, string>;
  /** The request fails if no reply comes in time. */
  isAwaited?: boolean;
}

/**
 * Sends the requests of the page to the insights server: through the host's bridge, by HTTP, or in a way that the host
 * has written.
 */
export interface ServerProxy {
  start(config: StartConfig): void;
  getData(
    options: RequestOptions,
    onSuccess?: ReplyCallback,
    onFailure?: FailureCallback,
    omitCommonFields?: boolean,
  ): void;
  notifyEvent(request: ServerRequest, onSuccess?: ReplyCallback, onFailure?: FailureCallback): void;
  /** Sets the customer for all further requests. For another customer, `ownHeaders` replace all headers of the host. */
  setIdentity?(config: StartConfig, ownHeaders: StartConfig["requestHeaders"]): void;
  handlePServerResponse?(reply: unknown, requestId?: string): void;
}
