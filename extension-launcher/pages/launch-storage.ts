import type { WebViewContext } from "./bridge";

/** The arguments of a launch. The client in the host app passes them, and they are stored for a reload of the page. */
export type LaunchArguments = [
  address: string,
  context: string,
  webViewContext: WebViewContext | null,
  fsid?: string | null,
];

const keys = ["zintx.url", "zintx.xml", "zintx.webViewContext", "zintx.fsid"] as const;

export function storeLaunch(...[address, context, webViewContext, fsid]: LaunchArguments) {
  const values = [address, context, JSON.stringify(webViewContext), fsid ?? ""];
  for (const [i, key] of keys.entries()) sessionStorage.setItem(key, values[i] ?? "");
}

export function forgetLaunch() {
  for (const key of keys) sessionStorage.removeItem(key);
}

export function storedLaunch(): LaunchArguments | undefined {
  const [address, context, webViewContext, fsid] = keys.map((key) => sessionStorage.getItem(key));
  if (address == null || context == null || webViewContext == null || fsid == null) return undefined;
  return [address, context, JSON.parse(webViewContext), fsid];
}
