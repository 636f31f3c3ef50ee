import type { ElementLike } from "./elements";
import { elementsOf } from "./elements";
import {
  assetLoadingTries,
  finishedLoading,
  removeAssetLoadingTriesAttr,
  setAssetLoadingTriesAttr,
  setDefaultAsset,
} from "./remote-assets";

/** Where pictures are, and the ending of their files: what templates know of them, by the names that hosts use. */
export interface PictureFolder {
  baseUrl?: string;
  assetDirectory?: string;
  assetExtension?: unknown;
}

/** The address of a picture. File names are in lower case. The server sends "undefined" for some that are absent. */
export function pictureAddress(folder: PictureFolder, name: string | null | undefined) {
  const { baseUrl = "", assetDirectory = "", assetExtension = "" } = folder;
  const file = name && name !== "undefined" ? name.toLowerCase() : "";
  return `${baseUrl}/${assetDirectory}/${file}.${assetExtension}`;
}

const lastResort = "category_icons/category-default.svg";

/**
 * What is shown instead of a picture that can't be loaded: three tries with the one that suits the block, then the
 * one that every package of pictures holds.
 */
export function usualSubstitutes(localBaseUrl: string, picture = lastResort) {
  const suitable = `${localBaseUrl}/${picture}`;
  return [suitable, suitable, suitable, `${localBaseUrl}/${lastResort}`];
}

/**
 * Ends the waiting look of pictures as they arrive. One that can't be loaded gets the next of its substitutes, until
 * one arrives. When all have failed, the caller may remove its element.
 */
export function followPictures(
  pictures: ElementLike,
  substitutesOf: (image: HTMLImageElement) => readonly string[],
  onFailure?: (image: HTMLImageElement) => void,
) {
  for (const image of elementsOf(pictures) as HTMLImageElement[]) {
    image.addEventListener("load", () => finishedLoading(image));
    image.addEventListener("error", () => {
      const substitute = substitutesOf(image)[assetLoadingTries(image)];
      if (substitute === undefined) {
        onFailure?.(image);
        return;
      }
      setAssetLoadingTriesAttr(image);
      removeAssetLoadingTriesAttr(image);
      setDefaultAsset(image, substitute);
    });
  }
}
