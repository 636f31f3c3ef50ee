/*
 * Ties the text and date box types to their processors, classes and templates.
 */
import type { BlockFamily } from "#story";
import { DateBoxBlock } from "./date-box-block";
import { DateBoxProcessor, TextProcessor } from "./processor";
import { TextBlock } from "./text-block";
import { textTemplates } from "./text-templates";

/**
 * Both `txt` and `text` use this entry, so either name leads to the same processor and the same
 * block.
 */
const text = { processor: "TextBlockProcessor", drawnBy: "TextBlock" } as const;

export const family: BlockFamily = {
  types: { txt: text, text, "date-box": { processor: "DateBoxBlockProcessor", drawnBy: "DateBoxBlock" } },
  classes: { DateBoxBlock, TextBlock },
  processors: { DateBoxBlockProcessor: DateBoxProcessor, TextBlockProcessor: TextProcessor },
  templates: textTemplates,
};
