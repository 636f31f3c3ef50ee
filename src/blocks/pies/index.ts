/*
 * Ties both ring types to one processor, and builds their classes and codes from the same version
 * table as the templates.
 */
import { type BlockFamily, codesOf, versionClasses } from "#story";
import { PieBlock } from "./pie-block";
import { PieProcessor } from "./processor";
import { ringTemplates } from "./templates";
import { ringVersions } from "./versions";

/**
 * The drawing version is given by its code, as PC-1, or by its class name.
 */
export const family: BlockFamily = {
  types: {
    "pie-chart": { processor: "PieBlockProcessor", drawnBy: "PC-1", versions: codesOf(ringVersions) },
    "arc-chart": { processor: "PieBlockProcessor", drawnBy: "PieChartBlockProduct" },
  },
  classes: versionClasses(PieBlock, ringVersions),
  processors: { PieBlockProcessor: PieProcessor },
  templates: ringTemplates,
};
