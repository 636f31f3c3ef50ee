import type { BlockFamily, MarkupOptions } from "#story";
import "./text.css";
import { TextBlock } from "./text-block";
import { textTemplates } from "./text-templates";

export const textFamily = (markup: MarkupOptions): BlockFamily => ({
  classes: { TextBlock },
  templates: textTemplates(markup),
});
