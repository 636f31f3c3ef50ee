import { limitWait } from "#core";

/** The browser finishes requests up to this length, in characters, even if the customer leaves the page. */
const maxKeepaliveLength = 10_000;

/**
 * Sends a request to a server, which replies with JSON. If it fails, the callback gets no reply, but is told whether
 * the server was silent. Redirects count as failures, because the customer's token would be sent along.
 */
export function postText(
  url: string,
  headers: Record<string, string>,
  body: string,
  onEnd: (reply: unknown, isSilent: boolean) => void,
) {
  const timeout = new AbortController();
  const { signal } = timeout;
  const timer = limitWait(() => timeout.abort());
  const keepalive = body.length <= maxKeepaliveLength;
  const request: RequestInit = { method: "POST", headers, body, redirect: "error", keepalive, signal };
  const send = async () => {
    const response = await fetch(url, request);
    return response.ok ? await response.json() : undefined;
  };
  send()
    .catch(() => undefined)
    .then((reply) => {
      clearInterval(timer);
      onEnd(reply, signal.aborted);
    });
}

/** Sends a request to the server on behalf of a customer. */
export function postJson(
  url: string,
  userId: string,
  body: object,
  onEnd: (reply: unknown, isSilent: boolean) => void,
) {
  const headers = { authToken: userId, "Content-Type": "application/json; charset=UTF-8" };
  postText(url, headers, JSON.stringify(body), onEnd);
}
