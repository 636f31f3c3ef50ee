import type { StartConfig } from "./host";

/** A reply of the insights server. What else it holds depends on the request; read it as `unknown` at the border. */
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
/** Gets the failed reply, or a status text where none came. */
export type FailureCallback = (error?: unknown) => void;

export interface RequestOptions {
  postData: ServerRequest;
  /** Query parameters, where the request goes by HTTP. */
  requestParams?: Record<string, string>;
  /** Somebody waits for the reply, so the request fails if none comes in time. */
  isAwaited?: boolean;
}

/** Takes the requests of a page to the insights server: over the host's bridge, by HTTP, or a host's own way. */
export interface ServerProxy {
  start(config: StartConfig): void;
  getData(
    options: RequestOptions,
    onSuccess?: ReplyCallback,
    onFailure?: FailureCallback,
    isBare?: boolean,
  ): void;
  notifyEvent(request: ServerRequest, onSuccess?: ReplyCallback, onFailure?: FailureCallback): void;
  /** Says whose requests these are from now on. A new customer brings all headers that are not the library's own. */
  setIdentity?(config: StartConfig, ownHeaders: StartConfig["requestHeaders"]): void;
  handlePServerResponse?(reply: unknown, requestId?: string): void;
}
