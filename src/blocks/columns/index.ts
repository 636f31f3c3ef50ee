/*
 * Describes the column charts as a block family: the codes for single and multiple series, and the
 * classes, processor and templates behind them. Both chart types name the same processor key,
 * which `processors` maps to `ColumnChartProcessor`.
 */
import { type BlockFamily, codesOf, versionClasses } from "#story";
import { ColumnBlock } from "./column-block";
import { ColumnChartProcessor } from "./processor";
import { columnTemplates } from "./templates";
import { columnVersions } from "./versions";

export { hasSeries, seriesNames } from "./months";

/**
 * Shared by single and multi charts; the latter add one more code.
 */
const versions = codesOf(columnVersions);

export const family: BlockFamily = {
  types: {
    "bar-chart": {
      processor: "BarBlockProcessor",
      drawnBy: { single: "BC-2", multi: "CC-2" },
      versions: { single: versions, multi: { ...versions, "CC-18-2": "BarChartBlock" } },
    },
    "new-bar-chart": { processor: "BarBlockProcessor" },
  },
  classes: versionClasses(ColumnBlock, columnVersions),
  processors: { BarBlockProcessor: ColumnChartProcessor },
  templates: columnTemplates,
  emptyContext: {
    series: [],
    seriesLabels: [],
    staticTexts: {},
    config: {},
    direction: "vertical",
    chart: { lines: [], height: 0 },
  },
};
