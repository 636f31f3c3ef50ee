import { chartHelperFactory, type HelperClass } from "#core";
import { PinningHelper } from "#widgets";

/** What helps the blocks of stories. Teasers have a table of their own, which holds until the next story starts. */
const storyHelpers: Readonly<Record<string, HelperClass>> = {
  collapseHelper: PinningHelper,
};

export function registerStoryHelpers() {
  for (const [type, helperClass] of Object.entries(storyHelpers)) {
    chartHelperFactory.registerChartHelper(type, { helperClass });
  }
}
