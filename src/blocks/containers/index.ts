/*
 * Registers the two kinds of containers. The names under types are the keys of the processors and
 * classes below, so a name has to be changed in all of these places together.
 */
import type { BlockFamily } from "#story";
import { Arrangement } from "./arrangement";
import { ColumnBox } from "./column-box";
import { containerTemplates } from "./container-templates";
import { ArrangementProcessor, ColumnBoxProcessor } from "./processor";

export const family: BlockFamily = {
  types: {
    "h-box": { processor: "HBoxBlock", drawnBy: "HBoxBlock" },
    layout: { processor: "LayoutBlock", drawnBy: "LayoutBlock" },
  },
  classes: { HBoxBlock: ColumnBox, LayoutBlock: Arrangement },
  processors: { HBoxBlock: ColumnBoxProcessor, LayoutBlock: ArrangementProcessor },
  templates: containerTemplates,
  emptyContext: { columns: [] },
};
