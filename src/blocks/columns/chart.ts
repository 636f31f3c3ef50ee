/*
 * Turns the months and budget lines of a layout into pixel positions for drawing. Columns and
 * budget amounts go through one layout call together, and the resulting points are then dealt back
 * to their lines.
 */
import { type Column, columnValues, layOutColumns } from "#charts";
import type { ColumnSizes } from "#story";
import { isFlat, readLinesAcross, type ShownLine } from "./lines-across";
import { hasSeries, type Month } from "./months";
import type { ColumnChartLayout } from "./processor";
import { type ColumnVersion, type defaultColumnSizes, hasFigures } from "./versions";

/** Everything that a chart shows, in drawing order and in px */
export interface ShownChart {
  months: Month[];
  columns: readonly Column[];
  lines: ShownLine[];
  height: number;
}

/** Charts with figures beside them draw every line, others only one with the same height at every month. */
function readLines(layout: ColumnChartLayout, version: ColumnVersion) {
  const budgets = readLinesAcross(layout);
  // The cut comes before the test: if the first line isn't flat, none is drawn, even if the second
  // is.
  return hasFigures(version) ? budgets : budgets.slice(0, 1).filter(isFlat);
}

export function layOutChart(
  layout: ColumnChartLayout,
  months: Month[],
  version: ColumnVersion,
  sizes: ColumnSizes & typeof defaultColumnSizes,
  screen: { width: number; height: number },
): ShownChart {
  const { height, heightWithStaticToolTip = height, minBarHeight, defaultBarHeight } = sizes;
  const area = hasFigures(version) ? heightWithStaticToolTip * screen.height : height * defaultBarHeight;
  const budgets = readLines(layout, version);
  const { points, ...chart } = layOutColumns(
    columnValues(months, hasSeries(layout)),
    { total: area, min: minBarHeight * screen.width },
    budgets.flatMap(({ amounts }) => amounts),
  );
  // `splice` takes points from the front, so the lines must keep the order of `flatMap` above:
  // with two lines over 3 months, the first gets points 0 to 2, the second 3 to 5.
  const lines = budgets.map(({ label, amounts }) => ({ label, tops: points.splice(0, amounts.length) }));
  return { ...chart, months, lines };
}
