/*
 * Holds the markup of texts, notes and date boxes. The processors supply the basic layout,
 * completeLayout of each block adds the optional fields declared here, and the entries of
 * textTemplates put the content into a frame with the layout's class.
 */
import { html, markup, type Template, when } from "#core";
import { blockFrame, buildFrame } from "#story";
import type { DateBoxLayout, TextLayout } from "./processor";

export interface ShownText extends TextLayout {
  useExternalHeaderColor?: boolean;
  /** Headings are announced as such. */
  needAccessibility?: boolean;
}

export interface ShownDate extends DateBoxLayout {
  /**
   * Day and month are set together or not at all: without a numeric day, completeLayout adds
   * neither.
   */
  day?: number;
  month?: string;
}

/**
 * Classes "quorv-H4" and "quorv-H5" both lead to a heading of level 2; other texts get the role
 * "text".
 */
const text = (text: ShownText) => html`
  <div class="pstory-block-content${when(text.useExternalHeaderColor, () => " quorv-theme-headerColor-color")}"
    ${when(
      text.needAccessibility,
      () => html`aria-level="2" role="heading"`,
      () => html`role="text"`,
    )}
  >${markup(text.text)}</div>`;

const note = (note: TextLayout) => html`
  <div class="pstory-block-content" tabindex="-1">
    <div class="pstory-block-note-icon"></div>
    <div class="pstory-block-note-txt" role="text">${markup(note.text)}</div>
  </div>`;

const date = ({ day, month }: ShownDate) => html`
  <div class="pstory-block-content" tabindex="0">
    <div class="pstory-block-date-month">${month}</div>
    <div class="pstory-block-date-day">${day}</div>
  </div>`;

/**
 * After "pstory-block-", each key repeats what a getHtmlTemplateId returns, such as "txt-note", so
 * the two must change together.
 */
export const textTemplates: Record<string, Template> = {
  "pstory-block-txt": (layout: ShownText) => buildFrame("text", layout.class, text(layout)),
  "pstory-block-txt-note": (layout: TextLayout) => buildFrame("text", layout.class, note(layout)),
  "pstory-block-date-box": (layout: ShownDate) => blockFrame("date-box", layout.class, date(layout)),
};
