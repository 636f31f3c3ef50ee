import { settings } from "#core";
import type { ColumnSizes, VersionRow } from "#story";

/** The parts of a chart. Without a legend in this list, the one for marks is under the columns. */
export type ChartPart = "amount" | "figures" | "legend" | "singleLegend" | "columns" | "picker";

/** The settings of a version, under the names that hosts know. */
export interface ColumnConfig {
  /** How many pixels of the months stay in view when the story scrolls past them, on a narrow phone */
  monthPickerHeight: number;
  /** Can a month be chosen by its column? */
  isBarClickable: boolean;
  /** How the marks on columns are drawn */
  indicatorType: string;
  /** Amounts over columns are shifted towards the middle of the chart. */
  addTooltipAlignment: boolean;
  /** The width of figures beside the chart follows the amounts. */
  animateTooltipWidth: boolean;
  /** Without a size here, that of the skin is used. */
  options?: Partial<ColumnSizes>;
}

/** The sizes that versions, skins and projects may leave out. */
export const defaultColumnSizes = { defaultBarHeight: 568, amountAnimationDuration: 1500 };

/** What differs between the versions of a column chart. */
export interface ColumnVersion extends VersionRow {
  /** Its template, without "pstory-block-" */
  template: string;
  /** The class around the chart, which the style sheet uses for the version. */
  scope: string;
  /** In their order. With "figures", there is an amount for each series beside the chart. */
  parts: readonly ChartPart[];
  /** The part under the columns, in one frame with them. */
  below?: ChartPart;
  /** The class of that frame when the columns have marks. */
  markedClass?: string;
  /** Without sizes here, those of the skin are used. */
  sizes?: ColumnSizes;
  /** Can a month be chosen by its column? The project may override this. */
  isBarClickable: boolean;
  /** Each column has its amount over it. */
  hasColumnAmounts?: true;
  /** Its series are in reverse order. */
  isReversed?: true;
  /** The figures keep together, and their width follows the amounts. */
  hasMovingFigures?: true;
  /** In a figure the amount comes before its name. */
  isAmountFirst?: true;
}

/** An amount for each series beside the chart, instead of one for the month */
export const hasFigures = ({ parts }: ColumnVersion) => parts.includes("figures");

export const defaultConfig = (version: ColumnVersion): ColumnConfig => ({
  monthPickerHeight: 51,
  isBarClickable: settings.readOr(
    hasFigures(version) ? "isComparableBarClickable" : "isBarClickable",
    version.isBarClickable,
  ),
  indicatorType: settings.read("indicatorType"),
  addTooltipAlignment: settings.readOr("addTooltipAlignment", true),
  animateTooltipWidth: settings.readOr("animateTooltipWidth", true),
  ...(version.sizes && { options: { ...version.sizes } }),
});

const withSkinSizes = { isBarClickable: false };

const single = (height: number) => ({ sizes: { height, minBarHeight: 0.00625 }, isBarClickable: true });

/** Every version of the column chart, by the name of its class in the catalog. */
export const columnVersions: Record<string, ColumnVersion> = {
  BarChartBlock: {
    code: "BC-1",
    ...withSkinSizes,
    template: "pure-bar-chart",
    scope: "pstory-bar-chart",
    parts: ["picker", "singleLegend", "columns", "amount"],
  },
  BarChartBlockBC2: {
    code: "BC-2",
    ...single(0.07746),
    template: "pure-bar-chart-bc2",
    scope: "pstory-bar-chart-bc2",
    parts: ["amount", "singleLegend", "columns", "picker"],
  },
  BarChartBlockBC3: {
    code: "BC-3",
    ...single(0.10215),
    template: "pure-bar-chart-bc3",
    scope: "pstory-bar-chart-bc3",
    parts: ["singleLegend", "columns", "picker"],
    hasColumnAmounts: true,
  },
  BarChartBlockBC4: {
    code: "BC-4",
    ...single(0.07746),
    template: "pure-bar-chart-bc4",
    scope: "pstory-bar-chart-bc4",
    parts: ["picker", "singleLegend", "columns"],
    below: "amount",
    markedClass: "quorv-indicators-mode",
  },
  BarChartBlockBC5: {
    code: "BC-5",
    ...single(0.10215),
    template: "pure-bar-chart-bc5",
    scope: "pstory-bar-chart-bc5",
    parts: ["amount", "singleLegend", "columns", "picker"],
  },
  ComparableChartBlock: {
    code: "CC-1",
    ...withSkinSizes,
    template: "multi-bar-chart-static-tooltip",
    scope: "pstory-bar-chart",
    parts: ["picker", "singleLegend", "figures", "columns", "amount"],
  },
  ComparableChartCC2: {
    code: "CC-2",
    ...single(0.08627),
    template: "comparable-chart-cc2",
    scope: "pstory-bar-chart-cc2",
    parts: ["figures", "columns", "picker"],
    below: "legend",
    markedClass: "quorv-indicator",
  },
  ComparableChartCC3: {
    code: "CC-3",
    ...single(0.10564),
    template: "comparable-chart-cc3",
    scope: "pstory-bar-chart-cc3",
    parts: ["figures", "legend", "columns", "picker"],
    hasMovingFigures: true,
  },
  ComparableChartCC4: {
    code: "CC-4",
    ...single(0.10564),
    template: "comparable-chart-cc4",
    scope: "pstory-bar-chart-cc4",
    parts: ["picker", "legend", "columns", "figures"],
    markedClass: "quorv-comparable-chart-with-indicator",
  },
  ComparableChartCC5: {
    code: "CC-5",
    ...single(0.10564),
    template: "comparable-chart-cc5",
    scope: "pstory-bar-chart-cc5",
    parts: ["figures", "legend", "columns", "picker"],
    isAmountFirst: true,
  },
  MultiBarChartWithStaticToolTip: {
    ...withSkinSizes,
    template: "multi-bar-chart-static-tooltip",
    scope: "pstory-bar-chart",
    parts: ["picker", "singleLegend", "figures", "columns", "amount"],
    isReversed: true,
  },
};
