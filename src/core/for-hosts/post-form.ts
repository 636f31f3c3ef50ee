import { createPostform } from "../api/network";
import { getAbsoluteUrl } from "./addresses";

/** Shows the answer in a frame or window of the page that has this name. */
export const iframeWithPost = (address: string, frameName: string, params: Record<string, string>) =>
  createPostform(params, address, document, frameName);

/** Shows the answer in a new tab, which cannot reach back to this page. */
export function openTabWithPost(address: string, params: Record<string, string>) {
  const tab = window.open("", "_blank");
  if (!tab) return;
  tab.opener = null;
  tab.focus();
  createPostform(params, getAbsoluteUrl(address), tab.document);
}
