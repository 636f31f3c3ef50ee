const scriptPattern =
  /(<script|<\/script|<style|url=|url\(|onload|onerror|src=|alert\(|href=|javascript:|redirect [1-9]).+/i;

/**
 * Does a text look as if it carried a script? Replies that do are not shown at all. It is a first fence only:
 * whatever reaches the page as markup also goes through `markup()`.
 */
export const isXssScriptDetected = (text: string) => scriptPattern.test(text);

/** Stops whoever is about to show data that looks as if it carried a script. */
export function refuseScripts(data: unknown) {
  if (isXssScriptDetected(JSON.stringify(data))) throw new Error("XSS script was detected");
}
