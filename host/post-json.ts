import { settings } from "#core";

/** A request of up to so many characters is finished also when the customer has left the page. */
const keptLength = 10_000;

/**
 * Asks a server for JSON. Calls back without a reply if the request failed, and says whether the server was silent.
 * Redirects count as failures, because the customer's token would be sent along.
 */
export function postText(
  url: string,
  headers: Record<string, string>,
  body: string,
  onEnd: (reply: unknown, isSilent: boolean) => void,
) {
  const life = new AbortController();
  const { signal } = life;
  const timer = setTimeout(() => life.abort(), settings.read("replyTimeout"));
  const keepalive = body.length <= keptLength;
  const request: RequestInit = { method: "POST", headers, body, redirect: "error", keepalive, signal };
  const ask = async () => {
    const response = await fetch(url, request);
    return response.ok ? await response.json() : undefined;
  };
  ask()
    .catch(() => undefined)
    .then((reply) => {
      clearTimeout(timer);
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
