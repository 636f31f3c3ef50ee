/** The parts of charts that other folders use. */

export type { BarRowOptions } from "./bar-rows";
export { fontSizeInRing, splitCentreText } from "./centre-text";
export {
  arrangeFor,
  barKind,
  type ChartHelper,
  drawWithHelper,
  fitOptions,
  isChartMirrored,
  type SvgChartKind,
  svgChartHelpers,
} from "./chart-helpers";
export * from "./chart-title";
export * from "./column-geometry";
export * from "./columns";
export { type CentreText, Donut, type DonutOptions, type DonutSlice } from "./donut";
export type { BubbleOptions } from "./line-bubble";
export type { LineChartOptions } from "./line-chart";
export type { LineData } from "./line-data";
export * from "./name-row";
export * from "./pins";
export type { Ring } from "./slice-outline";
export { sortBars } from "./sort-bars";
export * from "./spending-ring";
export { labelDrawing, showDrawing } from "./svg-chart";
export {
  monthShare,
  type SvgColumn,
  type SvgColumnData,
  type SvgColumnOptions,
  seriesOf,
} from "./svg-columns";
export { markSvgMonth } from "./svg-months";
export * from "./svg-text";
export { largestText } from "./text-style";
