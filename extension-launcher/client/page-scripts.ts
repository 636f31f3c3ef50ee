/** The scripts that the client runs in a launch page. */
import type { WebViewContext } from "../pages/bridge";

/** Writes a value as a script literal. Line separators are escaped, since they would end a text in older web views. */
const literal = (value: unknown) =>
  String(JSON.stringify(value)).replace(/[\u2028\u2029]/g, (separator) =>
    separator === "\u2028" ? "\\u2028" : "\\u2029",
  );

const call = (operation: string, values: unknown[]) => `${operation}(${values.map(literal).join(", ")})`;

/** Marks the old page. Until the new page has loaded, the old one would still answer that it is ready. */
export const markOldPage = "window.zintxIsLeaving = true";

export const isPageReady =
  "Boolean(!window.zintxIsLeaving && window.zintx && zintx.ready && window.launch && launch.launch)";

export const setRegion = (region: string) => `zintx._appRegion = ${literal(region)}`;

export const startExtension = (
  address: string,
  context: string,
  webViewContext: WebViewContext,
  fsid: string | undefined,
) => call("launch.launch", [address, context, webViewContext, fsid]);

export const showError = (message: string, webViewContext: WebViewContext) =>
  call("zintx.showError", [message, webViewContext]);
