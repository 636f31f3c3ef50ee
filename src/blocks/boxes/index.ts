import type { BlockFamily } from "#story";
import { CompareBlock } from "./compare-block";
import { compareTemplates } from "./compare-templates";
import { textBoxTemplates } from "./text-box-templates";
import { textBoxClasses } from "./text-boxes";

export const boxesFamily: BlockFamily = {
  classes: { CompareBlock, ...textBoxClasses },
  templates: { ...compareTemplates, ...textBoxTemplates },
};
