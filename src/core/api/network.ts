import { logger } from "../log";
import { decodeBase64 } from "../tools/base64";
import { isTrue } from "../tools/flags";

/** The default options of a request. */
export const consts = {
  /** The reply is JSON as Base64 text. */
  base64EncodeResponse: false as unknown,
  requestTimeoutInMillis: 300_000,
  dataType: "json" as "json" | "text",
  async: true,
  onComplete: (): void => {},
  onSuccess: (_reply: unknown): void => logger.debug("request success"),
  /** Status texts are "error", "timeout", "abort" and "parsererror". */
  onFailure: (_request: XMLHttpRequest, status: string, error: string): void =>
    logger.debug(`request failed: ${status}, ${error}`),
};

type CompleteOptions = typeof consts & { headers?: Record<string, string> };

export type NetworkOptions = { [key in keyof CompleteOptions]?: CompleteOptions[key] | null };

function withDefaults(options: NetworkOptions): CompleteOptions {
  const given = Object.entries(options).filter(([, value]) => value != null);
  return { ...consts, ...Object.fromEntries(given) };
}

/** Some servers send the Base64 text in double quotes, and with line breaks. */
export const decodeDataWithBase64 = (text: string) => decodeBase64(text.replace(/[\r\n"]/g, ""));

function read(text: string, { dataType, base64EncodeResponse }: CompleteOptions): unknown {
  const reply = dataType === "json" ? JSON.parse(text) : text;
  return isTrue(base64EncodeResponse) ? JSON.parse(decodeDataWithBase64(String(reply))) : reply;
}

function send(method: string, url: string, body: string | null, options: CompleteOptions) {
  const request = new XMLHttpRequest();
  const fail = (status: string, error = "") => options.onFailure(request, status, error);
  request.onerror = () => fail("error");
  request.ontimeout = () => fail("timeout");
  request.onabort = () => fail("abort");
  request.onload = () => {
    if (request.status < 200 || request.status >= 300) return fail("error", request.statusText);
    let reply: unknown;
    try {
      reply = read(request.responseText, options);
    } catch (error) {
      return fail("parsererror", String(error));
    }
    options.onSuccess(reply);
  };
  request.onloadend = () => options.onComplete();
  try {
    request.open(method, url, options.async);
    if (options.async) request.timeout = options.requestTimeoutInMillis;
    for (const [name, value] of Object.entries(options.headers ?? {})) request.setRequestHeader(name, value);
    request.send(body);
  } catch (error) {
    // The message may contain a header, which must not be logged.
    fail("error", (error as Error).name);
    options.onComplete();
  }
}

export function doAjaxPost(url: string, body: string, options: NetworkOptions = {}) {
  send("POST", url, body, withDefaults(options));
}

/** Sends a GET request, without headers. */
export function doAjaxGet(url: string, query?: Record<string, string> | null, options: NetworkOptions = {}) {
  if (!url) {
    const message = `Quorvane.utils.network.doAjaxGet: invalid request URL: ${url}`;
    logger.error(message, message);
    return;
  }
  const parameters = query ? `${url.includes("?") ? "&" : "?"}${new URLSearchParams(query)}` : "";
  send("GET", url + parameters, null, { ...withDefaults(options), headers: undefined });
}

/** Was a request aborted before the server answered? A timeout does not count. */
export const wasUserAborted = (request: XMLHttpRequest, status: string) =>
  !request.getAllResponseHeaders() && status !== "timeout";

/** Posts parameters as a form. The reply replaces the page of the given document, or of the frame named by `target`. */
export function createPostform(parameters: Record<string, string>, url: string, page: Document, target = "") {
  const form = page.createElement("form");
  Object.assign(form, { id: "hintForm", method: "post", action: url, acceptCharset: "utf-8", target });
  for (const [name, value] of Object.entries(parameters)) {
    form.append(Object.assign(page.createElement("input"), { type: "hidden", name, value }));
  }
  page.body.append(form);
  // A parameter named "submit" would hide the form's own method.
  HTMLFormElement.prototype.submit.call(form);
  form.remove();
}
