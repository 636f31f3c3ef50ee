/** The skin in force. Only builds import this room: everyone else gets an instance handed in. */
import { getTablesFormat } from "#processing";
import { BaseSkin, ProductSkin } from "./earlier-skins";
import { Skin } from "./skin";

/** The names under which hosts find the skin in `Quorvane.story`. */
export const skinPublicNames = {
  skinController: Skin,
  zevSkinControler: Skin,
  ProductSkinControler: ProductSkin,
  PSkinControler: BaseSkin,
  getTablesFormat,
};
