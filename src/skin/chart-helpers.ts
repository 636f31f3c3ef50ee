import { chartHelperFactory, type HelperClass } from "#core";
import { PinningHelper } from "#widgets";

/** What helps the blocks of stories. */
const storyHelpers: Readonly<Record<string, HelperClass>> = {
  collapseHelper: PinningHelper,
};

export function registerStoryHelpers() {
  for (const [type, helperClass] of Object.entries(storyHelpers)) {
    chartHelperFactory.registerChartHelper(type, { helperClass });
  }
}
