import type { BlockLayout } from "../contracts";
import type { OptionsLayout } from "./layouts";

/** One bar or pin. */
export interface BarLayout {
  /** Markup in which every `span` is written as `tspan`. */
  label?: string;
  /** Null where the story's data gives no number. */
  value: number | null;
  /** The mark beside the bar, such as last year's amount; `indicatorDisplay` comes with it. */
  indicator?: number;
  indicatorDisplay?: true;
  /** The name of the series that the bar belongs to. */
  mode?: unknown;
  /** What the customer chooses with this bar, and whether it is chosen. */
  category?: unknown;
  selected?: boolean;
}

export interface BenchmarkLine {
  label: string;
  benchmarks: { label: string; value: unknown }[];
}

/** What bars, pins and lines have in common. */
export interface AxisChartLayout extends BlockLayout {
  series: unknown[];
  /** What stands along the axis. */
  categories: unknown[];
  /** "vertical" unless the story says otherwise. */
  direction: string;
  mode?: unknown;
  /** The names of the series; one empty text when the chart has a single series without a name. */
  seriesLabels: unknown[];
  seriesNamesForDisplay?: string[];
  indicatorLegend?: string;
  /** What a screen reader says for each category. */
  accessibilityCategories: unknown[];
  benchmarkLines?: BenchmarkLine[];
}

/** "bar-chart", "new-bar-chart", "pin-graph", "pin-chart" and "new-pin-chart" */
export interface BarChartLayout<Entry = BarLayout | BarLayout[]> extends AxisChartLayout {
  /** The bars; in a chart with several series one list for each category, with a bar for each series. */
  series: Entry[];
}

export interface LinePoint {
  label?: string;
  label2?: string;
  value: number | null;
  category: unknown;
}

/** "line-chart" with a table of categories. Without one, or with several series, it is laid out as a bar chart. */
export interface LineChartLayout extends AxisChartLayout {
  series: LinePoint[];
  categories: { label?: unknown; value?: unknown }[];
  /** One entry, null when nothing is highlighted. */
  highlightedCategories: [unknown];
}

/** One slice: the row of the story's table without the columns that these fields replace. */
export interface SliceLayout {
  /** Counts from 1. */
  index: number;
  value: number;
  highlight: boolean;
  label?: string;
  category?: unknown;
  categoryId?: unknown;
  [column: string]: unknown;
}

/** "pie-chart" and "arc-chart" */
export interface PieChartLayout extends BlockLayout {
  /** Not there when the story has no data for the chart. */
  slices?: SliceLayout[];
  /** Markup in which every `span` is written as `tspan`. */
  centerText?: string;
  mode?: unknown;
}

export interface ComparedValue {
  id?: string | number;
  label1: string;
  label2: string;
  value: number;
}

/** "compare-block" */
export interface CompareLayout extends OptionsLayout<ComparedValue> {
  /** The values of the options, in their order. */
  seriesValues: number[];
}
