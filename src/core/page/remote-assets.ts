import type { ElementLike, StartConfig } from "../session/host";
import { session } from "../session/session";
import { settings } from "../settings/project-settings";
import { isOn } from "../tools/flags";
import { elementsOf } from "./elements";

const loadingTries = new WeakMap<Element, number>();

/** How often the address of a picture was replaced because it could not be loaded. */
export const assetLoadingTries = (image: Element) => loadingTries.get(image) ?? 0;

export function setAssetLoadingTriesAttr(value: ElementLike) {
  for (const image of elementsOf(value)) loadingTries.set(image, assetLoadingTries(image) + 1);
}

export function removeAssetLoadingTriesAttr(value: ElementLike) {
  for (const image of elementsOf(value)) image.removeAttribute("data-asset-has-error");
}

/** Removes the loading state of a picture. */
export function finishedLoading(value: ElementLike) {
  for (const image of elementsOf(value)) {
    image.classList.remove("quorv-asset-loading");
    for (const sibling of [...(image.parentElement?.children ?? [])]) {
      if (sibling !== image && sibling.classList.contains("quorv-asset-large-loader")) sibling.remove();
    }
    if (image.style.display === "none") image.style.display = "";
  }
}

export function setDefaultAsset(value: ElementLike, address: string) {
  finishedLoading(value);
  for (const image of elementsOf(value)) image.setAttribute("src", address);
}

/** The part of the page that shows pictures. In the editor, the paths for stories and teasers differ. */
export type AssetUser = "story" | "teaser";

export function getEBLocalBaseUrl(user: AssetUser | string) {
  const folder = settings.read("editorBaseUrl");
  if (user === "story") return folder;
  if (user === "teaser") return `../../${folder.replace(/^\.\//, "")}`;
}

/** The folder of the pictures in apps that include the library in a package of their own. */
export function getWrapperLocalBaseUrl(wrapper: unknown) {
  if (wrapper === "Angular") return settings.read("angularBaseUrl");
  if (wrapper === "RJS") return "/quorvane-pkg-assets";
}

/** Takes the addresses of pictures from a start. If it has no `localBaseUrl`, the current one is kept. */
export function setAssetsConfig(config?: StartConfig | null) {
  if (!config) return;
  const { baseUrl: remoteBaseUrl, useRemoteAssets, localBaseUrl } = config;
  settings.setConfig({
    remoteBaseUrl,
    useRemoteAssets: isOn(useRemoteAssets),
    ...(localBaseUrl && { localBaseUrl }),
  });
}

/** The folders of pictures: `baseUrl` is tried first, `localBaseUrl` has the pictures that come with the library. */
export function assetUrls(user: AssetUser, { quorvEBMode, deviceType }: StartConfig = session.config) {
  const localBaseUrl =
    getWrapperLocalBaseUrl(deviceType) ??
    (quorvEBMode ? getEBLocalBaseUrl(user) : undefined) ??
    settings.read("localBaseUrl");
  const remoteBaseUrl = settings.read("useRemoteAssets") && settings.read("remoteBaseUrl");
  return { localBaseUrl, baseUrl: remoteBaseUrl || localBaseUrl };
}
