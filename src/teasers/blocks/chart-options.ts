/*
 * Holds the default measurements of the drawn charts, with one shared formatter for their amounts.
 * The column variants spread the basic options but replace `rectangles` as a whole, so each has to
 * state its own `width` and `space`.
 */
import type { BarRowOptions, LineChartOptions, SvgColumnOptions } from "#charts";
import { formatAxisAmount } from "#processing";

/**
 * The line's box is centred across the drawing: 21 + 238 = 259, which leaves 21 of 280.
 */
const lineChartOptions: LineChartOptions = {
  svgWidth: 280,
  svgHeight: 70,
  line_left: 21,
  line_top: 14,
  marginTop: 6,
  line_width: 238,
  line_height: 28,
  lineStyle_interpolate: "cardinal",
  lineStyle_thickness: 3,
  dots_radius: 4,
  highlightBy: "last",
  writeAmount: formatAxisAmount,
};

const barChartOptions: BarRowOptions = { chartHeight: 60, writeAmount: formatAxisAmount };

const columnChartOptions: SvgColumnOptions = {
  svgWidth: 280,
  svgHeight: 71,
  maxBarHeight: 35,
  barTop: 10,
  labelTop: 0,
  xAxisTop: 54,
  rectangles: { width: 10, space: 34 },
  writeAmount: formatAxisAmount,
};

/** Sizes of the charts on cards, in pixels. Options that a host registers with a type of block override them. */
export const chartOptions = {
  lineChartOptions,
  barChartOptions,
  columnChartOptions,
  columnChartMultiSeriesOptions: {
    ...columnChartOptions,
    rectangles: { width: 10, space: 24, paddingRight: 11 },
  },
  pinGraphChartOptions: { ...columnChartOptions, rectangles: { width: 9, space: 40 } },
};
