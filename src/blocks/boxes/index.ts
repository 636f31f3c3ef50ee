/*
 * Ties the text boxes and the comparison to their processors, classes and templates. The parts are
 * joined by strings, so a processor's name under types must equal its key under processors.
 */
import { type BlockFamily, codesOf, versionClasses } from "#story";
import { CompareBlock } from "./compare-block";
import { compareTemplates } from "./compare-templates";
import { CompareProcessor, TextBoxesProcessor } from "./processor";
import { textBoxTemplates } from "./text-box-templates";
import { TextBoxes } from "./text-boxes";
import { textBoxVersions } from "./versions";

/**
 * Text boxes name a version code in drawnBy, the comparison its class.
 */
export const family: BlockFamily = {
  types: {
    textboxes: { processor: "TextBoxesProcessorBlock", drawnBy: "BX-1", versions: codesOf(textBoxVersions) },
    "compare-block": { processor: "CompareProcessorBlock", drawnBy: "CompareBlock" },
  },
  classes: { CompareBlock, ...versionClasses(TextBoxes, textBoxVersions) },
  processors: { CompareProcessorBlock: CompareProcessor, TextBoxesProcessorBlock: TextBoxesProcessor },
  templates: { ...compareTemplates, ...textBoxTemplates },
  emptyContext: { options: [] },
};
