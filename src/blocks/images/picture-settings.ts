import type { defaultPicture, PictureFolder } from "#core";

/** Where the pictures of a block are, and which one replaces those that can't be loaded. Hosts know these names. */
type PictureSettings = typeof defaultPicture;

/** A block with pictures: its story may name another folder or file type than the settings. */
export interface ShownPictures extends PictureFolder {
  directory?: string;
  extension?: unknown;
}

export const findFolder = ({ directory, extension }: ShownPictures, settings: PictureSettings) => ({
  assetDirectory: directory || settings.defaultAssetDirectory,
  assetExtension: extension || settings.defaultAssetExtension,
});

/** The picture that replaces those that can't be loaded. */
export const substituteOf = (settings: PictureSettings) =>
  `${settings.defaultAssetDirectory}/${settings.defaultAssetName}.${settings.defaultAssetExtension}`;
