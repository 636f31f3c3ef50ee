import { defineFamily, versionClasses } from "#story";
import { ColumnChartProcessor } from "../columns/processor";
import { DrawnBars } from "./drawn-bars";
import { drawnBarsTemplates } from "./templates";
import { drawnBarsVersions } from "./versions";

export const family = defineFamily({
  types: {
    "pin-chart": { processor: ColumnChartProcessor, drawnBy: "SvgPinGraphChartBlock" },
    "new-pin-chart": { processor: ColumnChartProcessor },
  },
  classes: versionClasses(DrawnBars, drawnBarsVersions),
  templates: drawnBarsTemplates,
  emptyContext: { direction: "vertical" },
});
