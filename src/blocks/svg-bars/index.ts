/*
 * Registers two chart types drawn by SvgBars. Both name PinBlockProcessor, which stands for
 * ColumnChartProcessor here as in the pins family, so a change to that processor affects both
 * families.
 */
import { type BlockFamily, versionClasses } from "#story";
import { ColumnChartProcessor } from "../columns/processor";
import { SvgBars } from "./svg-bars";
import { svgBarsTemplates } from "./templates";
import { svgBarsVersions } from "./versions";

export const family: BlockFamily = {
  types: {
    "pin-chart": { processor: "PinBlockProcessor", drawnBy: "SvgPinGraphChartBlock" },
    "new-pin-chart": { processor: "PinBlockProcessor" },
  },
  classes: versionClasses(SvgBars, svgBarsVersions),
  processors: { PinBlockProcessor: ColumnChartProcessor },
  templates: svgBarsTemplates,
  emptyContext: { direction: "vertical" },
};
