/** The skins. Only builds import this folder: all other code gets an instance passed. */
export { BaseSkin, ProductSkin } from "./earlier-skins";
export { Skin } from "./skin";
export { widgets } from "./widgets";
