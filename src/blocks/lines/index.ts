import { type BlockFamily, versionClasses } from "#story";
import { LineBlock } from "./line-block";
import { lineTemplates } from "./templates";
import { lineVersions } from "./versions";

export const linesFamily: BlockFamily = {
  classes: versionClasses(LineBlock, lineVersions),
  templates: lineTemplates,
};
