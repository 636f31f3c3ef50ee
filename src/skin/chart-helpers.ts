import { svgChartHelpers } from "#charts";
import type { HelperClass } from "#core";
import { blockClasses } from "#story";

/** The chart helpers of stories. They are read for each story, since hosts may replace them on the page. */
export const storyHelpers = (): Readonly<Record<string, HelperClass>> => ({
  collapseHelper: blockClasses.CollapseHelperZEV as unknown as HelperClass,
  verticalHelper: svgChartHelpers.VerticalChartHelperProduct,
  horizontalHelper: svgChartHelpers.HorizontalChartHelper,
  multiVerticalHelper: svgChartHelpers.MultiVerticalChartHelper,
  multiHorizontalHelper: svgChartHelpers.MultiHorizontalChartHelper,
  pinGraphHelper: svgChartHelpers.PinGraphChartHelperProduct,
  lineChartHelper: svgChartHelpers.NewLineChartHelper,
});
