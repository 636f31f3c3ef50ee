const scriptPattern =
  /(<script|<\/script|<style|url=|url\(|onload|onerror|src=|alert\(|href=|javascript:|redirect [1-9]).+/i;

/**
 * Does a text look as if it contained a script? Replies that do are not shown at all. This is only a first check: all
 * markup for the page also goes through `markup()`.
 */
export const isXssScriptDetected = (text: string) => scriptPattern.test(text);

/** A quick first check: a text without any of these words can't match the pattern above. */
const scriptWords = /script|style|url|onload|onerror|src|alert|href|redirect/i;

const everyTag = /<(?:"[^"]*"|'[^']*'|[^>"'])*/g;

/**
 * Does any text in the data contain a script? Only tags are checked: other text can't run, and a payment may well be
 * called "Post redirect 12 months".
 */
export function containsScript(data: unknown): boolean {
  if (typeof data === "object" && data !== null) return Object.values(data).some(containsScript);
  if (typeof data !== "string" || !data.includes("<") || !scriptWords.test(data)) return false;
  const tags = data.match(everyTag) ?? [];
  return tags.some((tag) => isXssScriptDetected(`${tag.replace(/\s/g, " ")}>`));
}

/** The data contain a script, which is an attack on the customer. Nothing of the reply is shown. */
export class ScriptError extends Error {}

/** Throws for data that contains a script. */
export function rejectScripts(data: unknown) {
  if (containsScript(data)) throw new ScriptError("XSS script was detected");
}
