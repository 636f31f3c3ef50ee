import type { BlockFamily } from "#story";
import { DateBoxBlock } from "./date-box-block";
import { TextBlock } from "./text-block";
import { textTemplates } from "./text-templates";

export const textFamily: BlockFamily = {
  classes: { DateBoxBlock, TextBlock },
  templates: textTemplates,
};
