import type { BlockFamily } from "#story";
import { ColumnChartProcessor } from "../columns/processor";
import { PinRows } from "./pin-rows";
import { pinTemplates } from "./templates";

class VerticalPins extends PinRows {
  protected override get isVertical() {
    return true;
  }
}

export const family: BlockFamily = {
  types: {
    "pin-graph": {
      processor: ColumnChartProcessor,
      drawnBy: "PC-H-1",
      versions: { "PC-H-1": "PinGraphChartBlock", "PC-V-3": "PinGraphChartBlockPCV3" },
    },
    "pinGraph-chart": { processor: undefined, drawnBy: PinRows },
  },
  classes: { PinGraphChartBlock: PinRows, PinGraphChartBlockPCV3: VerticalPins },
  templates: pinTemplates,
  emptyContext: { series: [], categories: [] },
};
