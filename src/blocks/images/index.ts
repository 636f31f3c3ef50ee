/*
 * Connects the "image" type to ImageProcessor for its data and ImageBlock for its display, both
 * registered as "ImageBlock".
 */
import type { BlockFamily } from "#story";
import { ImageBlock } from "./image-block";
import { imageTemplates } from "./image-templates";
import { ImageProcessor } from "./processor";

export const family: BlockFamily = {
  types: { image: { processor: "ImageBlock", drawnBy: "ImageBlock" } },
  classes: { ImageBlock },
  processors: { ImageBlock: ImageProcessor },
  templates: imageTemplates,
};
