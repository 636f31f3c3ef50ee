/*
 * Builds the plain option objects that size, place and colour the SVG charts. Most hold fixed
 * numbers, but the pie chart takes its values from the base settings and the flow colours at the
 * time of the call. The pin and column charts start from one shared set and add their own
 * measures. No state is kept here, so the functions can be called in any order.
 */
import type { BarRowOptions, LineChartOptions, SvgColumnOptions } from "#charts";
import { baseSettings, flowColors, screenRatios } from "#core";

/** Options of the SVG charts. Sizes are in pixels on a narrow phone. Each call returns a new object. */

export const getDotsLineChartOptions = (_ratio?: number): LineChartOptions & { screen: object } => ({
  screen: { ...screenRatios },
  svgWidth: 290,
  svgHeight: 200,
  marginTop: 20,
  line_left: 36,
  line_top: 60,
  line_width: 218,
  line_height: 65,
  lineStyle_interpolate: "basis",
  lineStyle_thickness: 2,
  xAxis_display: true,
  xAxis_line_y: 20,
  xAxis_line_height: 120,
  xAxis_text_y: 156,
  horizonalLine_y: 100,
  dots_radius: 4,
  highlightBy: "last",
  dotRect: { height: 40, yOffset: 55, dot_label_radius: 10 },
  dotText: { yOffset: 41, lineHeight: 20, paddingLeft: 6, paddingRight: 6 },
  dotPolygon: { yOffset: 27, points: "10,10 15.5,15.5 21,10", paddingLeft: 15.5 },
  doAnimations: true,
});

export function getPieOptions() {
  const { doAnimations, center_text_total_font_size, center_text_amount_font_size, arcs } =
    baseSettings.pieChartConfigs;
  // The corner radius is copied, so a caller that changes it leaves the base settings as they are.
  return {
    doAnimations,
    center_text_total_font_size,
    center_text_amount_font_size,
    arcs: {
      selctedPrimaryColor: flowColors.out,
      selectedInflowPrimaryColor: flowColors.in,
      selectedOutflowPrimaryColor: flowColors.out,
      filter: {},
      cornerRadius: { ...arcs.cornerRadius },
      padAngle: arcs.padAngle,
    },
  };
}

// Skins of hosts may return colours. Ours are in the options.
export const getPieGraphPalette = (_tab?: unknown): readonly string[] => [];
export const getPieGrayColors = (): readonly string[] => [];

/**
 * A function, not a constant: a spread is shallow, so a constant would share one `labels` object
 * between charts.
 */
const bars = () => ({ svgHeight: 200, xAxisTop: 170, labels: { drawLabels: true }, doAnimations: true });

export const getPinGraphChartOptions = (): SvgColumnOptions => ({
  ...bars(),
  svgWidth: 281,
  maxBarHeight: 112,
  labelTop: 12,
  barTop: 27,
  rectangles: { width: 9, space: 40, borderRadius: { rx: 4 } },
});

/**
 * Here `barTop` plus `maxBarHeight` is 41 + 99 = 140, which stays above the axis at 170.
 * `negativeBarTop` lies below it, within the height of 200.
 */
export const getColumnChartOptions = (): SvgColumnOptions => ({
  ...bars(),
  svgWidth: 320,
  maxBarHeight: 99,
  labelTop: 27,
  barTop: 41,
  negativeBarTop: 190,
  rectangles: { width: 16, space: 33, borderRadius: { rx: 9 } },
});

export const getColumnChartMultiSeriesOptions = (): SvgColumnOptions => ({
  ...bars(),
  svgWidth: 313,
  maxBarHeight: 93,
  labelTop: 45,
  nextLabelTop: 14,
  barTop: 56,
  rectangles: { width: 9, space: 41, paddingRight: 22, borderRadius: { rx: 4 } },
});

export const getBarChartOptions = (): BarRowOptions => ({ drawLabels: true });
