import { html, type PictureFolder, pictureAddress, type Template, when } from "#core";
import { buildFrame, type PreparedLayout } from "#story";
import type { ImageLayout } from "./processor";

export interface ShownImage extends ImageLayout, PreparedLayout, PictureFolder {
  /** The folder of the picture, if it is not the default one for stories. */
  directory?: string;
  /** The picture has an address of its own, instead of a name. */
  isAbsoluteURL?: boolean;
}

/** The name of a picture. Screen readers skip pictures without one. */
const describe = (name: string) => html`title="${name}" role="text" aria-label="${name}" tabindex="0"`;

const image = ({ alt = "", id, ...picture }: ShownImage) => html`
  <div class="quorv-asset-large-loader"></div>
  <img class="pstory-block-content quorv-image" src="${picture.isAbsoluteURL ? picture.url : pictureAddress(picture, picture.url)}"
    alt="${alt}" id="${id}" ${when(alt, describe)}>`;

export const imageTemplates: Record<string, Template> = {
  "pstory-block-image": (layout: ShownImage) => buildFrame("image", layout.class, image(layout)),
};
