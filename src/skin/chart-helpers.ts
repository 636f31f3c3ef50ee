import { svgChartHelpers } from "#charts";
import { chartHelperFactory, type HelperClass } from "#core";
import { PinningHelper } from "#widgets";

/** The chart helpers of stories. */
const storyHelpers: Readonly<Record<string, HelperClass>> = {
  collapseHelper: PinningHelper,
  verticalHelper: svgChartHelpers.VerticalChartHelperProduct,
  horizontalHelper: svgChartHelpers.HorizontalChartHelper,
  multiVerticalHelper: svgChartHelpers.MultiVerticalChartHelper,
  multiHorizontalHelper: svgChartHelpers.MultiHorizontalChartHelper,
  pinGraphHelper: svgChartHelpers.PinGraphChartHelperProduct,
  lineChartHelper: svgChartHelpers.NewLineChartHelper,
};

export function registerStoryHelpers() {
  for (const [type, helperClass] of Object.entries(storyHelpers)) {
    chartHelperFactory.registerChartHelper(type, { helperClass });
  }
}
