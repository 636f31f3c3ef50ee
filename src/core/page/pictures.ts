import type { ElementLike } from "../session/host";
import { elementsOf } from "./elements";
import {
  assetLoadingTries,
  finishedLoading,
  removeAssetLoadingTriesAttr,
  setAssetLoadingTriesAttr,
  setDefaultAsset,
} from "./remote-assets";

/** The folder of pictures and the extension of their files, under the names that hosts use in templates. */
export interface PictureFolder {
  baseUrl?: string;
  assetDirectory?: string;
  assetExtension?: unknown;
}

/** The address of a picture. File names are in lower case. For some absent names the server sends "undefined". */
export function pictureAddress(folder: PictureFolder, name: string | null | undefined) {
  const { baseUrl = "", assetDirectory = "", assetExtension = "" } = folder;
  const file = name && name !== "undefined" ? String(name).toLowerCase() : "";
  return `${baseUrl}/${assetDirectory}/${file}.${assetExtension}`;
}

/** The picture for those that can't be loaded, under the names that hosts know. It is in every package of pictures. */
export const defaultPicture = {
  defaultAssetDirectory: "category_icons",
  defaultAssetName: "category-default",
  defaultAssetExtension: "svg",
};

const defaultFile = `${defaultPicture.defaultAssetDirectory}/${defaultPicture.defaultAssetName}.${defaultPicture.defaultAssetExtension}`;

/**
 * The pictures to try if one can't be loaded: three times the given one, then the default one.
 */
export function defaultSubstitutes(localBaseUrl: string, picture = defaultFile) {
  const first = `${localBaseUrl}/${picture}`;
  return [first, first, first, `${localBaseUrl}/${defaultFile}`];
}

/**
 * Removes the loading state of pictures when they arrive. A picture that can't be loaded is replaced by its next
 * substitute. `onFailure` is called when all substitutes have failed.
 */
export function watchPictures(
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
