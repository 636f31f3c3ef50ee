import { limitWait, quorvane } from "#core";
import { jsonText } from "./json-text";

/** The browser finishes requests up to this length, in characters, even if the customer leaves the page. */
const maxKeepaliveLength = 10_000;

/** May the server get a request twice? Not if it changes something, as one that a bank's story defines may do. */
const isRepeatable = (type = "") =>
  /^(init|generate|get)/.test(type) && Object.values(quorvane.urls).includes(type);

/**
 * Sends a request to a server, which replies with JSON. If it fails, the callback gets no reply, but is told whether
 * the server was silent. Redirects count as failures, because the customer's token would be sent along.
 */
export function postRequest(
  url: string,
  headers: Record<string, string>,
  data: { type?: string },
  onEnd: (reply: unknown, isSilent: boolean) => void,
) {
  const waiting = new AbortController();
  const { signal } = waiting;
  const end = (reply?: unknown, isSilent = false) => {
    if (signal.aborted) return;
    waiting.abort();
    clearInterval(timer);
    onEnd(reply, isSilent);
  };
  const timer = limitWait(() => end(undefined, true));
  const body = jsonText(data);
  const keepalive = body.length <= maxKeepaliveLength;
  const request: RequestInit = { method: "POST", headers, body, redirect: "error", keepalive, signal };
  let latest = 0;
  const send = async () => {
    latest += 1;
    const attempt = latest;
    const reply = await fetch(url, request)
      .then((response) => (response.ok ? response.json() : undefined))
      // Safari fails some requests just before it hides the page. This timer then waits until the customer is back.
      .catch(() => new Promise<void>((resolve) => setTimeout(resolve, 100)));
    // The customer may have come back meanwhile. Then only the request that was sent again can fail.
    if (reply || attempt === latest) end(reply);
  };
  send();
  // Safari keeps a page that the customer leaves, but not the replies that it waits for. The server has got a change all
  // the same, so that doesn't fail when the time is up.
  const onReturn = isRepeatable(data.type) ? send : () => clearInterval(timer);
  addEventListener("pageshow", (event) => event.persisted && onReturn(), { signal });
}

/** Sends a request to the server on behalf of a customer. */
export function postJson(
  url: string,
  userId: string,
  body: object,
  onEnd: (reply: unknown, isSilent: boolean) => void,
) {
  const headers = { authToken: userId, "Content-Type": "application/json; charset=UTF-8" };
  postRequest(url, headers, body, onEnd);
}
