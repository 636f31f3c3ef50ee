import { logger } from "#core";
import type { BlockClass } from "./block";

/** Class names by version code. */
type Versions = Readonly<Record<string, string>>;

const transactionLists: Versions = {
  "TL-1": "TransactionListBlockTL1",
  "TL-2": "TransactionListBlockTL2",
  "TL-3": "TransactionListBlockTL3",
  "TL-5": "TransactionListBlockTL5",
  "TL-6": "TransactionListBlockTL6",
};

/**
 * Which class draws which version of a block. Some types split into sub-types first. A class that is named here and
 * exists nowhere belongs to a version that other builds had.
 */
export const blockMapping: Record<string, Versions | Record<string, Versions>> = {
  "account-selector": {
    "AS-18-2": "NewAccountSelectorBlockProduct",
    "AS-NT-1": "AccountSelectorBlockV2",
    "AS-NT-2": "AccountSelectorBlockASNT2",
    "AS-NT-4": "AccountSelectorBlockASNT4",
    "AS-WT-1": "AccountSelectorBlockASWT1",
    "AS-WT-2": "AccountSelectorBlockASWT2",
    "AS-WT-4": "AccountSelectorBlockASWT4",
  },
  "bar-chart": {
    single: {
      "BC-1": "BarChartBlock",
      "BC-2": "BarChartBlockBC2",
      "BC-3": "BarChartBlockBC3",
      "BC-4": "BarChartBlockBC4",
      "BC-5": "BarChartBlockBC5",
    },
    multi: {
      "CC-18-2": "BarChartBlock",
      "CC-1": "ComparableChartBlock",
      "CC-2": "ComparableChartCC2",
      "CC-3": "ComparableChartCC3",
      "CC-4": "ComparableChartCC4",
      "CC-5": "ComparableChartCC5",
    },
  },
  "pin-graph": { "PC-H-1": "PinGraphChartBlock", "PC-V-3": "PinGraphChartBlockPCV3" },
  "line-chart": {
    "LC-1": "DotsLineChartBlockLC1",
    "LC-2": "DotsLineChartBlockLC2",
    "LC-3": "DotsLineChartBlockLC3",
    "LC-WT-2": "DotsLineChartBlockLCWT2",
  },
  "pie-chart": { "PC-1": "PieChartPC1", "PC-3": "PieChartPC3", "PC-4": "PieChartPC4", "PC-5": "PieChartPC5" },
  tranList: {
    basic: transactionLists,
    dateAndAmountComment: transactionLists,
    dateComment: transactionLists,
    amountComment: transactionLists,
    feedback: { "TL-FB": "FeedbackTransaction" },
  },
  textboxes: { "BX-1": "TextBoxesBX1", "BX-2": "TextBoxesBX2", "BX-3": "TextBoxes" },
  buttons: {
    feedbackQuestion: { "QR-1": "QuickReplyButtons" },
    feedbackUndoButton: { "FBU-1": "FeedbackUndoButton" },
    basic: {
      "BTN-1": "NewButtonsBlock",
      "BTN-2": "NewButtonsBlockBTN2",
      "BTN-3": "NewButtonsBlockBTN3",
      "BTN-4": "NewButtonsBlockBTN4",
      "BTN-6": "NewButtonsBlockBTN6",
    },
    "radio-button": {
      "RB-1": "RadioButton",
      "RB-2": "RadioButtonRB2",
      "RB-3": "RadioButtonRB3",
      "RB-4": "RadioButtonRB4",
    },
    detailedLink: {
      "LNK-1": "triviaButtons",
      "LNK-2": "triviaButtonsLNK2",
      "LNK-5": "triviaButtonsLNK5",
      "LNK-6": "triviaButtonsLNK6",
    },
  },
  tabs: { "TB-1": "TabsTB1", "TB-2": "TabsTB2", "TB-3": "TabsTB3", "TB-6": "TabsTB6" },
  calendar: {
    "CL-1": "CalendarBlockCL1",
    "CL-2": "CalendarBlockCL2",
    "CL-3": "CalendarBlockCL3",
    "CL-4": "CalendarBlockCL4",
  },
  "entity-selector": {
    icons: { "ES-1": "EntitySelectorBlockES1Icons", "ES-3": "EntitySelectorBlockES3Icons" },
    cards: { "ES-1": "EntitySelectorBlockES1Cards", "ES-3": "EntitySelectorBlockES3Cards" },
  },
  trivia: { "TRV-1": "TriviaBlockTRV1", "TRV-3": "TriviaBlockTRV3", "TRV-4": "TriviaBlockTRV4" },
  counter: { "SCR-1": "CounterBlockSCR1", "SCR-2": "CounterBlockSCR2", "SCR-4": "CounterBlockSCR4" },
  "entity-list": { "EL-1": "EntityListEL1", "EL-3": "EntityListEL3", "EL-4": "EntityListEL4" },
};

const defaultSubTypes = new Map([
  ["bar-chart", "single"],
  ["buttons", "basic"],
  ["tranList", "basic"],
  ["entity-selector", "icons"],
]);

export const getDefaultSubType = (type: string) => defaultSubTypes.get(type);
export const isTypeExist = (type: string) => getDefaultSubType(type) !== undefined;
export const isSubTypeExist = (type: string, subType: string | undefined) =>
  typeof blockMapping[type]?.[subType ?? ""] === "object";

/** The sub-type that a block gets: its own where the catalog knows it, else the default of its type. */
export const completeSubType = (type: string, subType?: string) =>
  isTypeExist(type) && !isSubTypeExist(type, subType) ? getDefaultSubType(type) : subType;

/** Every block class by its public name. Families add theirs when they load; the catalog reads them late. */
export const blockClasses: Record<string, BlockClass | undefined> = Object.create(null);

/** The name of the class that draws a version of a block. */
export function getClassName(type: string, version: string, subType?: string) {
  const entry = blockMapping[type];
  if (!entry) {
    logger.debug(`Invalid block type '${type}'`);
    return undefined;
  }
  const versions = subType ? entry[subType] : entry;
  const name = typeof versions === "object" ? versions[version] : undefined;
  return typeof name === "string" ? name : undefined;
}

/** The class that draws a version of a block, if this build has it. */
export const getBlockClass = (...version: Parameters<typeof getClassName>): BlockClass | undefined =>
  blockClasses[getClassName(...version) ?? ""];
