import type { TemplateIn, VersionRow } from "#story";
import type { pinTemplates } from "./templates";

export interface PinVersion extends VersionRow {
  template: TemplateIn<typeof pinTemplates>;
  isVertical?: true;
}

export const pinVersions = {
  PinGraphChartBlock: { code: "PC-H-1", template: "pure-pinGraph-chart" },
  PinGraphChartBlockPCV3: { code: "PC-V-3", template: "pure-pinGraph-chart-pcv3", isVertical: true },
} satisfies Record<string, PinVersion>;
