import { html, type MarkupValue } from "#core";
import { contentFrame, type PreparedLayout } from "#story";

/** The cells of a row, by column. */
export type TableRow = Record<string, string | number | null | undefined>;

export interface ShownTable extends PreparedLayout {
  rows?: TableRow[];
  /** Used instead of the rows if the skin groups them. */
  groups?: unknown[];
  cols?: string[];
  /** The columns in the definition. Their number decides the layout. */
  columns?: unknown[];
  balanceLabel?: string;
  loadingText?: string;
  legendTexts?: { class: string; text: string }[];
  subscriptionTexts?: { lblLastPayment: string };
}

/** A table whose content can take the focus. */
export const tableFrame = (body: MarkupValue) => contentFrame("table", "", body, html` tabindex="-1"`);
