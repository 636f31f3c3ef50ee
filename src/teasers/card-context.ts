import type { assetUrls, Markup, PlainMap } from "#core";
import type { TeaserBlock, TeaserOption } from "./records";

/** The data of a block, completed for its layout. */
export interface CardBlock extends TeaserBlock {
  /** Two digits each, if the block has a date. */
  month?: string | number;
  day?: string | number;
  year?: string;
  /** The date in words, for screen readers. */
  spokenDate?: string;
  /** The address of a picture is `baseUrl`/`assetDirectory`/its name.`extension`. */
  baseUrl?: string;
  assetDirectory?: string;
  extension?: string;
  isAbsoluteURL?: boolean;
  absUrl?: string;
  /** The text is a date. */
  isDate?: boolean;
  /** The text as it is read aloud. */
  ariaLabel?: string;
  displayedOptions?: TeaserOption[];
  /** The first transaction of the block's table, by column. */
  transactionData?: PlainMap;
}

/** The ids of the slots that layouts have for blocks. */
export const cardBlockIds = [
  "date",
  "title",
  "teaser-text",
  "config-buttons",
  "buttons",
  "box-icon1",
  "box-icon2",
  "box-value1",
  "box-value2",
  "box-label1",
  "box-label2",
  "box-label",
  "box-value",
  "chart",
  "chart1",
  "chart2",
  "chart3",
  "label1",
  "label2",
  "label3",
  "txList",
  "main-image",
  "main-icon",
  "entity-selector1",
  "calendar1",
  "outGoingLabel",
  "outGoingValue",
  "incomingLabel",
  "incomingValue",
  "icon",
  "questionText",
  "transactionDisplay",
  "answersButton",
  "thankYouText",
] as const;

export type CardBlockId = (typeof cardBlockIds)[number];

/** The data that a layout draws: that of the insight, and its blocks by their ids. */
export type CardContext = { [Id in CardBlockId]?: CardBlock } & {
  /** The `id` of the record. */
  insightId: string | number;
  status?: string;
  highlighted?: boolean;
  teaserDirection?: string;
  /** The header and the body, for what is around them */
  content?: Markup;
};

/**
 * The picture that is shown if another can't be loaded. Its folder and file ending are also the defaults for that other
 * one.
 */
export interface DefaultPicture {
  defaultAsset: string;
  defaultAssetDirectory: string;
  defaultAssetExtension: string;
}

export interface CardSettings {
  urls: ReturnType<typeof assetUrls>;
  /** By the ids of blocks. */
  pictures: Readonly<Record<string, DefaultPicture>>;
  /** Options of single layouts, by the ids of layouts. */
  layoutOptions: Readonly<Record<string, object>>;
  dateFormat?: string;
}
