import { html, type MarkupValue } from "#core";
import type { PreparedLayout } from "#story";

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

export const tableFrame = (
  body: MarkupValue,
  className = "",
  contentAttributes = html` tabindex="-1"`,
) => html`
  <div class="pstory-block-frame pstory-block-table${className}">
    <div class="pstory-block-container"><div class="pstory-block-content"${contentAttributes}>${body}</div></div>
  </div>`;
