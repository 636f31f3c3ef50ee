/*
 * Registers the "line-chart" type, whose processor name "LineBlockProcessor" leads to
 * LineProcessor, and derives both version codes and block classes from lineVersions.
 */
import { type BlockFamily, codesOf, versionClasses } from "#story";
import { LineBlock } from "./line-block";
import { LineProcessor } from "./processor";
import { lineTemplates } from "./templates";
import { lineVersions } from "./versions";

export const family: BlockFamily = {
  types: {
    "line-chart": { processor: "LineBlockProcessor", drawnBy: "LC-1", versions: codesOf(lineVersions) },
  },
  classes: versionClasses(LineBlock, lineVersions),
  processors: { LineBlockProcessor: LineProcessor },
  templates: lineTemplates,
};
