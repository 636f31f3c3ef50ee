import { isPlainMap } from "#core";

/** Page elements and widgets mean nothing outside the page, and lead back to each other without end. */
const isData = (value: unknown) =>
  typeof value !== "object" || value === null || Array.isArray(value) || isPlainMap(value);

/** The JSON text of what a widget tells the host; page elements and widgets in it stay behind. */
export const jsonText = (data: unknown): string =>
  JSON.stringify(data, (_key, value) => (isData(value) ? value : undefined));

/** What identifies a customer to the server. */
const secrets = new Set(["userId", "authToken", "jwt", "Authorization", "requestHeaders"]);

/** The same for the console, which must not know who the customer is. */
export const logText = (data: unknown): string =>
  JSON.stringify(data, (key, value) => (isData(value) && !secrets.has(key) ? value : undefined));
