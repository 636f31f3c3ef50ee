/*
 * Lists the versions of the pin chart. With isVertical, PinRows sets the pins' height instead of
 * their width.
 */
import type { VersionRow } from "#story";

export interface PinVersion extends VersionRow {
  isVertical?: true;
}

export const pinVersions: Record<string, PinVersion> = {
  PinGraphChartBlock: { code: "PC-H-1", template: "pure-pinGraph-chart" },
  PinGraphChartBlockPCV3: { code: "PC-V-3", template: "pure-pinGraph-chart-pcv3", isVertical: true },
};
