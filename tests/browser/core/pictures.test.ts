/*
 * Follows a picture from its first address through its substitutes, and checks which folder the
 * addresses start with. `show` puts a loading picture on the page, hands it to `watchPictures` and
 * records each later address along with load and error events. The folder tests call
 * `setAssetsConfig` several times on shared state, so their order matters.
 */
import { expect, test, vi } from "vitest";
import {
  append,
  assetUrls,
  defaultSubstitutes,
  finishedLoading,
  html,
  setAssetsConfig,
  settings,
  watchPictures,
} from "#core";

const picture = "data:image/svg+xml,%3Csvg xmlns='http://www.w3.org/2000/svg' width='8' height='8'/%3E";

/** Shows a picture, and records each of its addresses. */
function show(source: string, substitutes: readonly string[]) {
  document.body.innerHTML = `<div>
    <img class="quorv-asset-loading" src="${source}">
    <div class="quorv-asset-large-loader"></div>
  </div>`;
  const image = document.querySelector("img") as HTMLImageElement;
  const loaded = vi.fn();
  const sources: string[] = [];
  // The observer starts after the first address is set, so `sources` holds only the substitutes
  // that were tried.
  new MutationObserver(() => sources.push(image.getAttribute("src") ?? "")).observe(image, {
    attributeFilter: ["src"],
  });
  watchPictures(image, () => substitutes);
  image.addEventListener("load", () => loaded(image));
  const failed = vi.fn();
  image.addEventListener("error", failed);
  return { image, loaded, failed, sources };
}

test("a picture that has loaded loses its loading state", async () => {
  const { image, loaded } = show(picture, []);
  await expect.poll(() => loaded.mock.calls).toEqual([[image]]);
  expect(image.className).toBe("");
  // Loading has to remove both the class on the picture and the loader element beside it.
  expect(document.querySelector(".quorv-asset-large-loader")).toBeNull();
});

test("a picture that fails is replaced by its substitutes until one loads", async () => {
  // The first address and "/neither.svg" fail and the third one loads, so the last substitute must
  // never be asked for.
  const { loaded, sources } = show("/none.svg", ["/neither.svg", picture, "/never-asked.svg"]);
  await expect.poll(() => loaded).toHaveBeenCalledOnce();
  expect(sources).toEqual(["/neither.svg", picture]);
});

test("when all substitutes have failed, no further address is tried", async () => {
  const substitutes = defaultSubstitutes("/nowhere", "story_images/image-default.svg");
  const { loaded, failed, sources } = show("/none.svg", substitutes);
  // Five errors are one for the first address and one for each of the four substitutes. After the
  // fifth the address must stay as it is.
  await expect.poll(() => failed.mock.calls.length).toBe(5);
  expect(sources).toEqual([
    ...Array(3).fill("/nowhere/story_images/image-default.svg"),
    "/nowhere/category_icons/category-default.svg",
  ]);
  expect(loaded).not.toHaveBeenCalled();
});

test("a picture that was hidden while it loaded is shown", () => {
  document.body.innerHTML = "<img style='display: none'>";
  finishedLoading("img");
  expect(document.querySelector("img")?.checkVisibility()).toBe(true);
});

test("pictures come from the folder of the start, the editor or the wrapping app", () => {
  settings.setConfig({ localBaseUrl: "local" });
  setAssetsConfig({ baseUrl: "https://pictures.example", useRemoteAssets: true });
  // A call without a configuration keeps the folder that was set before.
  setAssetsConfig();
  expect(assetUrls("story", {}).baseUrl).toBe("https://pictures.example");
  // Remote pictures are asked for without a folder of their own, so the local folder from the
  // settings is used.
  setAssetsConfig({ useRemoteAssets: true });
  expect(assetUrls("story", {}).baseUrl).toBe("local");
  // A local folder given here wins over the remote one, as long as remote pictures are not asked
  // for.
  setAssetsConfig({ baseUrl: "https://pictures.example", localBaseUrl: "packed" });
  expect(assetUrls("story", {}).baseUrl).toBe("packed");
  setAssetsConfig({ baseUrl: "https://pictures.example", localBaseUrl: "local" });
  expect(assetUrls("story", { deviceType: "web" }).baseUrl).toBe("local");
  // In this mode the folder no longer depends on the calls above. It is relative to the page and
  // differs between a story and a teaser, except for the "RJS" device type, which has a fixed
  // path.
  expect(assetUrls("story", { quorvEBMode: true }).baseUrl).toBe("./resources/assets");
  expect(assetUrls("teaser", { quorvEBMode: true }).baseUrl).toBe("../../resources/assets");
  expect(assetUrls("teaser", { quorvEBMode: true, deviceType: "RJS" }).baseUrl).toBe("/quorvane-pkg-assets");
});

test("pictures in added markup are as the browser would read them", () => {
  // The first `alt` contains both quotes and a ">", which must not be taken for the end of the
  // tag. The second picture has no address at all.
  const content = html`<p>a<img alt="${'"7 > 5" & more'}" src="${picture}" title='5 > 3'>b<img class="quorv-image"/></p>`;
  const read = document.createElement("div");
  read.innerHTML = String(content);
  const container = document.createElement("div");
  append(container, content);
  // `append` may treat pictures in its own way, but the result has to equal what `innerHTML` makes
  // of the same markup.
  expect(container.innerHTML).toBe(read.innerHTML);
});
