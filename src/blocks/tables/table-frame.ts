import { html, type MarkupValue } from "#core";
import type { PreparedLayout } from "#story";

/** What is shown of each column. */
export type TableRow = Record<string, string | number | null | undefined>;

export interface ShownTable extends PreparedLayout {
  rows?: TableRow[];
  /** Instead of the rows, where the skin wants them in groups. */
  groups?: unknown[];
  cols?: string[];
  /** Columns as the definition lists them: their number decides on the layout. */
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
