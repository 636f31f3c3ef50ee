import { blockFactory, blockMapping } from "#story";

/** What draws a type of block: a version of the catalog, or a class where the catalog has no versions. */
export type BlockTable = Readonly<Record<string, string | Readonly<Record<string, string>>>>;

/** The blocks of stories. Where a type has sub-types, each names its own version. */
export const storyBlocks: BlockTable = {
  txt: "TextBlock",
  text: "TextBlock",
  "date-box": "DateBoxBlock",
  image: "ImageBlock",
  textboxes: "BX-1",
  "compare-block": "CompareBlock",
  "h-box": "HBoxBlock",
  table: "TableBlockProduct",
  tranList: { basic: "TL-1" },

  buttons: {
    basic: "BTN-1",
    detailedLink: "LNK-5",
    feedbackQuestion: "QR-1",
    feedbackUndoButton: "FBU-1",
    "radio-button": "RB-4",
  },
  "external-links": "ButtonsBlock",
  selectOne: "SelectOneBlock",

  "account-selector": "AS-NT-1",
  "entity-selector": { icons: "ES-1", cards: "ES-1" },
  "entity-list": "EL-1",
  tabs: "TB-1",
  calendar: "CL-2",
  trivia: "TRV-1",
  counter: "SCR-1",

  "bar-chart": { single: "BC-2", multi: "CC-2" },
  "line-chart": "LC-1",
  "pie-chart": "PC-1",
  "arc-chart": "PieChartBlockProduct",
  "pin-graph": "PC-H-1",
  "pinGraph-chart": "PinGraphChartBlock",
  "pin-chart": "SvgPinGraphChartBlock",
  map: "MapBlock",
};

export function registerBlockTable(table: BlockTable) {
  for (const [type, choice] of Object.entries(table)) {
    if (typeof choice === "string") {
      const isVersion = choice in Object(blockMapping[type]);
      blockFactory.registerBlock(type, isVersion ? { version: choice } : { blockClass: choice });
      continue;
    }
    for (const [subType, version] of Object.entries(choice)) {
      blockFactory.registerBlock(type, { version, subType });
    }
  }
}
