import { isPlainMap } from "#core";

/** Page elements and widgets are useless outside the page, and contain circular references. */
const isData = (value: unknown) =>
  typeof value !== "object" || value === null || Array.isArray(value) || isPlainMap(value);

/** The JSON text of a message to the host, without the page elements and widgets in it. */
export const jsonText = (data: unknown): string =>
  JSON.stringify(data, (_key, value) => (isData(value) ? value : undefined));

/** The value of a JSON text, or undefined for any other text. */
export function readJson(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}

/** Keys for values that identify a customer, or that customers have written. */
const secrets = new Set([
  ...["userId", "authToken", "jwt", "Authorization", "requestHeaders"],
  ...["feedback", "eventList"],
]);

/** JSON text for the console, without anything that identifies the customer, also in errors that are JSON text. */
export const logText = (data: unknown): string =>
  JSON.stringify(data, (key, value) => {
    if (secrets.has(key) || !isData(value)) return undefined;
    const nested = typeof value === "string" ? readJson(value) : undefined;
    return isPlainMap(nested) ? nested : value;
  });
