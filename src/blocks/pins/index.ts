/*
 * Registers two pin types that share one family. ColumnChartProcessor prepares their amounts under
 * the name PinBlockProcessor, and PinRows draws them. The string in types must match the key in
 * processors.
 */
import { type BlockFamily, codesOf, versionClasses } from "#story";
import { ColumnChartProcessor } from "../columns/processor";
import { PinRows } from "./pin-rows";
import { pinTemplates } from "./templates";
import { pinVersions } from "./versions";

export const family: BlockFamily = {
  types: {
    "pin-graph": { processor: "PinBlockProcessor", drawnBy: "PC-H-1", versions: codesOf(pinVersions) },
    "pinGraph-chart": { drawnBy: "PinGraphChartBlock" },
  },
  classes: versionClasses(PinRows, pinVersions),
  processors: { PinBlockProcessor: ColumnChartProcessor },
  templates: pinTemplates,
  emptyContext: { series: [], categories: [] },
};
