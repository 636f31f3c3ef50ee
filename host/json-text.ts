import { isPlainMap } from "#core";

/** Page elements and widgets mean nothing outside the page, and lead back to each other without end. */
const isData = (value: unknown) =>
  typeof value !== "object" || value === null || Array.isArray(value) || isPlainMap(value);

/** The JSON text of a message to the host, without the page elements and widgets in it. */
export const jsonText = (data: unknown): string =>
  JSON.stringify(data, (_key, value) => (isData(value) ? value : undefined));

/** The value of a JSON text, or nothing for any other text. */
export function readJson(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}

/** What identifies a customer to the server, and what customers have written themselves. */
const secrets = new Set([
  ...["userId", "authToken", "jwt", "Authorization", "requestHeaders"],
  ...["feedback", "eventList"],
]);

/** The same for the console, which must not know who the customer is, nor read it in errors that come as JSON text. */
export const logText = (data: unknown): string =>
  JSON.stringify(data, (key, value) => {
    if (secrets.has(key) || !isData(value)) return undefined;
    const nested = typeof value === "string" ? readJson(value) : undefined;
    return isPlainMap(nested) ? nested : value;
  });
