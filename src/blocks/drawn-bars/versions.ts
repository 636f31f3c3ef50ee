import type { TemplateIn, VersionRow } from "#story";
import type { drawnBarsTemplates } from "./templates";

export interface DrawnBarsVersion extends VersionRow {
  /** The class of the chart's element ends with it too. */
  template: TemplateIn<typeof drawnBarsTemplates>;
  /** Screen readers find a button for each month, and the months stay in view when the story scrolls past them. */
  hasButtons?: true;
}

export const drawnBarsVersions = {
  SvgBarChartBlock: { template: "bar-chart" },
  SvgBarChartBlockProduct: { template: "bar-chart", hasButtons: true },
  SvgPinGraphChartBlock: { template: "pinGraph-chart" },
  SvgPinGraphChartBlockProduct: { template: "pinGraph-chart" },
} satisfies Record<string, DrawnBarsVersion>;
