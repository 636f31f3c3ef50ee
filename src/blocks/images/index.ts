import type { BlockFamily } from "#story";
import { ImageBlock } from "./image-block";
import { imageTemplates } from "./image-templates";

export const imagesFamily: BlockFamily = {
  classes: { ImageBlock },
  templates: imageTemplates,
};
