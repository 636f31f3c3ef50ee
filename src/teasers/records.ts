import type { FactTable } from "#processing";

/** An action of an insight. Buttons and blocks refer to it by its id. */
export interface TeaserAction {
  actionId: string | number;
  /** "openStory" opens the insight's story, everything else goes to the host. */
  actionType?: string;
  payload?: Record<string, unknown>;
  [key: string]: unknown;
}

/** One choice of a block: a button, an answer or an entity. */
export interface TeaserOption {
  id?: string | number;
  /** The id of the action that it starts. */
  action?: string;
  active?: boolean;
  text?: string;
  text2?: string;
  /** The text of a quick reply. */
  answerTxt?: string;
  navigateTarget?: string;
  /** Name of an entity's picture. */
  icon?: string;
  [key: string]: unknown;
}

/** One part of a card, as the server describes it. */
export interface TeaserBlock extends FactTable {
  /** The slot in the layout that the block fills. */
  blockId: string;
  class?: string;
  text?: string;
  /** The text, in blocks that come from stories. */
  txt?: string;
  /** A date, or the number of a month. */
  date?: string | number;
  /** Name or address of a picture. */
  url?: string;
  alt?: string;
  /** The ending of the picture's file. */
  fileType?: string;
  /** The folder of the picture. */
  directory?: string;
  hideImage?: boolean;
  options?: TeaserOption[];
  buttonType?: string;
  direction?: string;
  seriesLabels?: unknown;
  [key: string]: unknown;
}

/** One insight of a customer. */
export interface InsightRecord {
  /** Identifies the insight in widgets and stories. Events send it as `insightId`. */
  id: string | number;
  /** This occurrence of the insight. Events send it as `instanceId`. */
  insightId?: string;
  status?: "new" | "unread" | "read";
  highlighted?: boolean;
  /** The text of the card if the record names no layout. */
  text?: string;
  /** The id of the card's layout. */
  teaserTemplate?: string | null;
  teaserBlocks?: TeaserBlock[] | null;
  actions?: TeaserAction[];
}
