import type { VersionRow } from "#story";

export interface SvgBarsVersion extends VersionRow {
  /** The class of the chart's element ends with it too. */
  template: string;
  /** Screen readers find a button for each month, and the months stay in view when the story scrolls past them. */
  hasButtons?: true;
}

export const svgBarsVersions: Record<string, SvgBarsVersion> = {
  SvgBarChartBlock: { template: "bar-chart" },
  SvgBarChartBlockProduct: { template: "bar-chart", hasButtons: true },
  SvgPinGraphChartBlock: { template: "pinGraph-chart" },
  SvgPinGraphChartBlockProduct: { template: "pinGraph-chart" },
};
