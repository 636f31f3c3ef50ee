import type { BlockFamily, MarkupOptions } from "#story";
import { DateBoxBlock } from "./date-box-block";
import { TextBlock } from "./text-block";
import { textTemplates } from "./text-templates";

export const textFamily = (markup: MarkupOptions): BlockFamily => ({
  classes: { DateBoxBlock, TextBlock },
  templates: textTemplates(markup),
});
