/**
 * Asks a server for JSON. No reply means that it could not be had. A server that sends the request on to another one
 * has not answered: what identifies the customer would go along.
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

/** Asks the server in the name of a customer. */
export function postJson(url: string, userId: string, body: object, onEnd: (reply?: unknown) => void) {
  const headers = { authToken: userId, "Content-Type": "application/json; charset=UTF-8" };
  postText(url, headers, JSON.stringify(body), onEnd);
}
