import { type BlockFamily, versionClasses } from "#story";
import { ColumnBlock } from "./column-block";
import { ColumnChartProcessor } from "./processor";
import { columnTemplates } from "./templates";
import { columnVersions } from "./versions";

export { hasSeries, seriesNames } from "./months";

export const family: BlockFamily = {
  types: {
    "bar-chart": {
      processor: ColumnChartProcessor,
      drawnBy: { single: "BC-2", multi: "CC-2" },
      versions: {
        single: {
          "BC-1": "BarChartBlock",
          "BC-2": "BarChartBlockBC2",
          "BC-3": "BarChartBlockBC3",
          "BC-4": "BarChartBlockBC4",
          "BC-5": "BarChartBlockBC5",
        },
        multi: {
          "CC-18-2": "BarChartBlock",
          "CC-1": "ComparableChartBlock",
          "CC-2": "ComparableChartCC2",
          "CC-3": "ComparableChartCC3",
          "CC-4": "ComparableChartCC4",
          "CC-5": "ComparableChartCC5",
        },
      },
    },
    "new-bar-chart": { processor: ColumnChartProcessor, drawnBy: undefined },
  },
  classes: versionClasses(ColumnBlock, columnVersions),
  processors: { BarBlockProcessor: ColumnChartProcessor, PinBlockProcessor: ColumnChartProcessor },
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
