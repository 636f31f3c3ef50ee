import type { BlockFamily } from "#story";
import { Arrangement } from "./arrangement";
import { ColumnBox } from "./column-box";
import { containerTemplates } from "./container-templates";

export const containersFamily: BlockFamily = {
  classes: { HBoxBlock: ColumnBox, LayoutBlock: Arrangement },
  templates: containerTemplates,
};
