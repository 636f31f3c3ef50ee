import { type BlockFamily, versionClasses } from "#story";
import { ColumnBlock } from "./column-block";
import { columnTemplates } from "./templates";
import { columnVersions } from "./versions";

export { hasSeries, seriesNames } from "./months";

export const columnsFamily: BlockFamily = {
  classes: versionClasses(ColumnBlock, columnVersions),
  templates: columnTemplates,
};
