import { type BlockFamily, versionClasses } from "#story";
import { LineBlock } from "./line-block";
import { LineProcessor } from "./processor";
import { lineTemplates } from "./templates";
import { lineVersions } from "./versions";

export const family: BlockFamily = {
  types: {
    "line-chart": {
      processor: LineProcessor,
      drawnBy: "LC-1",
      versions: {
        "LC-1": "DotsLineChartBlockLC1",
        "LC-2": "DotsLineChartBlockLC2",
        "LC-3": "DotsLineChartBlockLC3",
        "LC-WT-2": "DotsLineChartBlockLCWT2",
      },
    },
  },
  classes: versionClasses(LineBlock, lineVersions),
  processors: { LineBlockProcessor: LineProcessor },
  templates: lineTemplates,
};
