/** The skin in force. Only builds import this folder: everyone else gets an instance handed in. */
export { BaseSkin, ProductSkin } from "./earlier-skins";
export { Skin } from "./skin";
