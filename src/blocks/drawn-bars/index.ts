/*
 * Registers two types of pin charts that share the processor of column charts. The drawing classes
 * come from the table of versions, which has a row for the class that "pin-chart" names.
 */
import { type BlockFamily, versionClasses } from "#story";
import { ColumnChartProcessor } from "../columns/processor";
import { DrawnBars } from "./drawn-bars";
import { drawnBarsTemplates } from "./templates";
import { drawnBarsVersions } from "./versions";

export const family: BlockFamily = {
  types: {
    "pin-chart": { processor: "PinBlockProcessor", drawnBy: "SvgPinGraphChartBlock" },
    "new-pin-chart": { processor: "PinBlockProcessor" },
  },
  classes: versionClasses(DrawnBars, drawnBarsVersions),
  processors: { PinBlockProcessor: ColumnChartProcessor },
  templates: drawnBarsTemplates,
  emptyContext: { direction: "vertical" },
};
