import { html, pictureAddress, when } from "#core";
import type { CardBlock } from "../card-context";
import { blockIdAttribute, buttons, type CardPart, header } from "./frame";

/**
 * The address of a picture with this name, in the folder and format that the block gives. A block of an unknown type has
 * no folder: the name would become that of a foreign server.
 */
export const cardPicture = (block: CardBlock | undefined, name?: string) =>
  block?.baseUrl === undefined ? "" : pictureAddress({ ...block, assetExtension: block.extension }, name);

const image = (picture: CardBlock) => html`
  <div class="teaser-body"${blockIdAttribute(picture)}>
    <div class="quorv-asset-large-loader"></div>
    <img class="quorv-image" src="${picture.isAbsoluteURL ? picture.url : cardPicture(picture, picture.url)}"
      title="${picture.alt}" data-block-id="${picture.blockId}" alt="${picture.alt}">
  </div>`;

/** A wide picture under the text. */
export const wideImage: CardPart = (card) => when(card["main-image"], image);

/** The text and its buttons, with a small picture beside them. */
export const textBesideImage: CardPart = (card) => {
  const picture = card["main-icon"]?.hideImage ? undefined : card["main-icon"];
  return html`
    <div class="quorv-image-and-text-template quorv-${card.teaserDirection} ${picture ? "" : "quorv-no-image"}">
      <div class="quorv-col quorv-text-section">${header(card)}${buttons(card)}</div>
      ${when(picture, (shown) => html`<div class="quorv-col quorv-image-section">${image(shown)}</div>`)}
    </div>`;
};
