import { createPostform } from "../api/network";
import { getAbsoluteUrl } from "./addresses";

/** Shows the reply in the frame or window of this name. */
export const iframeWithPost = (address: string, frameName: string, params: Record<string, string>) =>
  createPostform(params, address, document, frameName);

/** Shows the reply in a new tab, which can't access this page. */
export function openTabWithPost(address: string, params: Record<string, string>) {
  const tab = window.open("", "_blank");
  if (!tab) return;
  tab.opener = null;
  tab.focus();
  createPostform(params, getAbsoluteUrl(address), tab.document);
}
