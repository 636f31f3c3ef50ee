/*
 * Gives containers the empty elements that they draw their blocks into. After rendering its frame,
 * a container finds the inner element by its class, so these class names must match the ones it
 * looks for.
 */
import { html, type MarkupValue, type Template } from "#core";
import type { ColumnBoxLayout } from "#processing";
import { blockFrame } from "#story";
import type { ArrangementLayout } from "./processor";

const container = (kind: string, content: MarkupValue) =>
  blockFrame(kind, undefined, html`<div class="pstory-block-content">${content}</div>`);

/**
 * The width is only noted as data here. ColumnBox turns it into pixels: 6 of 12 in 600 pixels
 * gives 300.
 */
const columns = ({ class: className, columns }: ColumnBoxLayout) => html`
  <div class="pstory-block-hbox-columns-frame ${className}">${columns.map(
    (column) => html`
      <div class="pstory-hbox-column-frame ${column.class}" data-v-align="${column["v-align"]}" data-width="${column.width}">
        <div class="pstory-hbox-blocks-container"></div>
      </div>`,
  )}</div>`;

export const containerTemplates: Record<string, Template> = {
  "pstory-block-layout": ({ id }: ArrangementLayout) =>
    container("layout", html`<div class="quorv-layout-block-content" id="${id}"></div>`),
  "pstory-block-hbox": () => container("hbox", html`<div class="quorv-hbox-block-content"></div>`),
  "pstory-block-hbox-columns": columns,
};
