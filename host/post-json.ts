import { doAjaxPost } from "#core";

/** Asks the server in the name of a customer. No reply means that it could not be had. */
export function postJson(url: string, userId: string, body: object, onEnd: (reply?: unknown) => void) {
  doAjaxPost(url, JSON.stringify(body), {
    headers: { authToken: userId, "Content-Type": "application/json; charset=UTF-8" },
    onSuccess: onEnd,
    onFailure: () => onEnd(),
  });
}
