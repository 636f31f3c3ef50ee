import type { BlockFamily } from "#story";
import { CompareBlock } from "./compare-block";
import { compareTemplates } from "./compare-templates";
import { CompareProcessor, TextBoxesProcessor } from "./processor";
import { textBoxTemplates } from "./text-box-templates";
import { textBoxClasses } from "./text-boxes";

export const family: BlockFamily = {
  types: {
    textboxes: {
      processor: TextBoxesProcessor,
      drawnBy: "BX-1",
      versions: { "BX-1": "TextBoxesBX1", "BX-2": "TextBoxesBX2", "BX-3": "TextBoxes" },
    },
    "compare-block": { processor: CompareProcessor, drawnBy: CompareBlock },
  },
  classes: { CompareBlock, ...textBoxClasses },
  processors: { CompareProcessorBlock: CompareProcessor, TextBoxesProcessorBlock: TextBoxesProcessor },
  templates: { ...compareTemplates, ...textBoxTemplates },
  emptyContext: { options: [] },
};
