import type { BlockClass, BlockFamily } from "#story";
import { ColumnBlock } from "./column-block";
import { columnTemplates } from "./templates";
import { type ColumnVersion, columnVersions } from "./versions";

const drawnAs = (version: ColumnVersion): BlockClass =>
  class extends ColumnBlock {
    protected override get version() {
      return version;
    }
  };

export { hasSeries, seriesNames } from "./months";

export const columnsFamily: BlockFamily = {
  classes: Object.fromEntries(
    Object.entries(columnVersions).map(([name, version]) => [name, drawnAs(version)]),
  ),
  templates: columnTemplates,
};
