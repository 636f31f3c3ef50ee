const scriptPattern =
  /(<script|<\/script|<style|url=|url\(|onload|onerror|src=|alert\(|href=|javascript:|redirect [1-9]).+/i;

/**
 * Does a text look as if it carried a script? Replies that do are not shown at all. It is a first fence only:
 * whatever reaches the page as markup also goes through `markup()`.
 */
export const isXssScriptDetected = (text: string) => scriptPattern.test(text);

/** Without one of these words no text looks so. One look at the whole text spares most of them the rest. */
const suspicious = /script|style|url|onload|onerror|src|alert|href|redirect/i;

const everyTag = /<(?:"[^"]*"|'[^']*'|[^>"'])*/g;

/**
 * Does any text in some data contain a script? Only tags are checked: text outside of them can't run, and anybody may
 * name a payment "Post redirect 12 months".
 */
export function holdsScript(data: unknown): boolean {
  if (typeof data === "object" && data !== null) return Object.values(data).some(holdsScript);
  if (typeof data !== "string" || !data.includes("<") || !suspicious.test(data)) return false;
  const tags = data.match(everyTag) ?? [];
  return tags.some((tag) => isXssScriptDetected(`${tag.replace(/\s/g, " ")}>`));
}

/** Data with a script comes from somebody who attacks the customer: nothing of what it belongs to is shown. */
export class ScriptError extends Error {}

/** Throws for data that contains a script. */
export function refuseScripts(data: unknown) {
  if (holdsScript(data)) throw new ScriptError("XSS script was detected");
}
