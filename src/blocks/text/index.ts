import type { BlockFamily } from "#story";
import { DateBoxBlock } from "./date-box-block";
import { DateBoxProcessor, TextProcessor } from "./processor";
import { TextBlock } from "./text-block";
import { textTemplates } from "./text-templates";

const text = { processor: TextProcessor, drawnBy: TextBlock };

export const family: BlockFamily = {
  types: { txt: text, text, "date-box": { processor: DateBoxProcessor, drawnBy: DateBoxBlock } },
  classes: { DateBoxBlock, TextBlock },
  processors: { DateBoxBlockProcessor: DateBoxProcessor, TextBlockProcessor: TextProcessor },
  templates: textTemplates,
};
