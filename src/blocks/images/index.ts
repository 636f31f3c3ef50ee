import type { BlockFamily, MarkupOptions } from "#story";
import { ImageBlock } from "./image-block";
import { imageTemplates } from "./image-templates";

export const imageFamily = (markup: MarkupOptions): BlockFamily => ({
  classes: { ImageBlock },
  templates: imageTemplates(markup),
});
