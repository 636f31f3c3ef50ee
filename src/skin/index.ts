/** The skin in force. Only builds import this room: everyone else gets an instance handed in. */
import { getTablesFormat } from "#processing";
import { ProductSkinControler, PSkinControler } from "./earlier-skins";
import { zevSkinControler } from "./skin";

/** The names under which hosts find the skin in `Quorvane.story`. */
export const skinPublicNames = {
  skinController: zevSkinControler,
  zevSkinControler,
  ProductSkinControler,
  PSkinControler,
  getTablesFormat,
};
