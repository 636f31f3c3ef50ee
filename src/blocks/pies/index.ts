import { type BlockFamily, versionClasses } from "#story";
import { PieBlock } from "./pie-block";
import { PieProcessor } from "./processor";
import { ringTemplates } from "./templates";
import { ringVersions } from "./versions";

export const family: BlockFamily = {
  types: {
    "pie-chart": {
      processor: PieProcessor,
      drawnBy: "PC-1",
      versions: {
        "PC-1": "PieChartPC1",
        "PC-3": "PieChartPC3",
        "PC-4": "PieChartPC4",
        "PC-5": "PieChartPC5",
      },
    },
    "arc-chart": { processor: PieProcessor, drawnBy: "PieChartBlockProduct" },
  },
  classes: versionClasses(PieBlock, ringVersions),
  processors: { PieBlockProcessor: PieProcessor },
  templates: ringTemplates,
};
