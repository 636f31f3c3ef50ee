import { logger } from "../log";
import { decodeBase64 } from "../tools/base64";
import { isTrue } from "../tools/flags";

const defaults = {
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

type Options = typeof defaults & { headers?: Record<string, string> };

/** What a caller may leave out, or give as null, has a default. */
export type NetworkOptions = { [key in keyof Options]?: Options[key] | null };

function complete(options: NetworkOptions): Options {
  const given = Object.entries(options).filter(([, value]) => value !== null && value !== undefined);
  return { ...defaults, ...Object.fromEntries(given) };
}

/** Replies come in double quotes and broken into lines where a server wrote them as JSON text. */
export const decodeDataWithBase64 = (text: string) => decodeBase64(text.replace(/[\r\n"]/g, ""));

function read(text: string, { dataType, base64EncodeResponse }: Options): unknown {
  const reply = dataType === "json" ? JSON.parse(text) : text;
  return isTrue(base64EncodeResponse) ? JSON.parse(decodeDataWithBase64(String(reply))) : reply;
}

function send(method: string, url: string, body: string | null, options: Options) {
  const request = new XMLHttpRequest();
  request.open(method, url, options.async);
  if (options.async) request.timeout = options.requestTimeoutInMillis;
  for (const [name, value] of Object.entries(options.headers ?? {})) request.setRequestHeader(name, value);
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
  request.send(body);
}

export function doAjaxPost(url: string, body: string, options: NetworkOptions = {}) {
  send("POST", url, body, complete(options));
}
