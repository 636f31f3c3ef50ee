/**
 * Asks a server for JSON. Calls back without a reply if the request failed. Redirects count as failures, because the
 * customer's token would be sent along.
 */
export function postText(
  url: string,
  headers: Record<string, string>,
  body: string,
  onEnd: (reply?: unknown) => void,
) {
  const ask = async () => {
    const response = await fetch(url, { method: "POST", headers, body, redirect: "error" });
    return response.ok ? await response.json() : undefined;
  };
  ask()
    .catch(() => undefined)
    .then(onEnd);
}

/** Sends a request to the server on behalf of a customer. */
export function postJson(url: string, userId: string, body: object, onEnd: (reply?: unknown) => void) {
  const headers = { authToken: userId, "Content-Type": "application/json; charset=UTF-8" };
  postText(url, headers, JSON.stringify(body), onEnd);
}
