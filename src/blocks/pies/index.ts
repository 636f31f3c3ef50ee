import { type BlockFamily, versionClasses } from "#story";
import { PieBlock } from "./pie-block";
import { ringTemplates } from "./templates";
import { ringVersions } from "./versions";

export const piesFamily: BlockFamily = {
  classes: versionClasses(PieBlock, ringVersions),
  templates: ringTemplates,
};
