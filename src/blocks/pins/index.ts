import type { BlockFamily } from "#story";
import { PinRows } from "./pin-rows";
import { pinTemplates } from "./templates";

class StandingPins extends PinRows {
  protected override get isUpright() {
    return true;
  }
}

export const pinsFamily: BlockFamily = {
  classes: { PinGraphChartBlock: PinRows, PinGraphChartBlockPCV3: StandingPins },
  templates: pinTemplates,
};
