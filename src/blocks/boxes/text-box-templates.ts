/*
 * Turns the prepared layout of text boxes into markup, either with rules between the boxes or with
 * an optional button in each. Both ways put the same small pieces for icon, value and label into a
 * common wrapper, and framed adds the frame around the result. TextBoxes works on this markup
 * afterwards: it finds values, labels and buttons by their classes.
 */
import { html, type MarkupValue, markup, pictureAddress, settings, type Template, when } from "#core";
import { buildFrame, type PreparedLayout } from "#story";
import type { ShownPictures } from "../images/picture-settings";
import type { TextBoxesLayout, TextBoxLayout } from "./processor";

export interface ShownTextBoxes extends TextBoxesLayout, PreparedLayout, ShownPictures {
  /**
   * Filled in by TextBoxes.completeLayout. Without it the boxes are drawn without icons.
   */
  config?: { renderBoxIcons?: boolean };
}

const icon = (className: string, { image }: TextBoxLayout, layout: ShownTextBoxes) =>
  html`<img class="${className} quorv-asset-loading" src="${pictureAddress(layout, image)}" alt="">`;

/**
 * The value and its label need the same parent: describeBox looks for the label there, and would
 * read "undefined" if it found none.
 */
const value = (box: TextBoxLayout) => html`<div class="quorv-value">${markup(box.value)}</div>`;
const label = (box: TextBoxLayout) => html`<div class="quorv-label">${markup(box.label)}</div>`;

const wrapper = (className: string, { config }: ShownTextBoxes, boxes: MarkupValue) => html`
  <div class="pstory-block-content">
    <div class="${className}${when(config?.renderBoxIcons, () => " quorv-with-image")}" role="presentation">${boxes}</div>
  </div>`;

/** Boxes with thin rules between them. */
const ruledBoxes = (version: string) => (layout: ShownTextBoxes) => {
  const name = `quorv-textbox-${version}`;
  const hasIcons = layout.config?.renderBoxIcons;
  // The rule comes before each box but the first, so three boxes get two rules.
  const boxes = layout.options.map(
    (box, i) => html`
      ${when(i > 0, () => html`<div class="${name}-separator"></div>`)}
      <div class="${name}${when(hasIcons, () => ` ${name}-with-image`)} quorv-box-${i}" role="text">
        ${when(hasIcons, () => icon(`${name}-image`, box, layout))}${value(box)}${label(box)}
      </div>`,
  );
  return wrapper(`quorv-textboxes-${version}-wrapper`, layout, boxes);
};

/**
 * Drawn only for a box with an action. The id is kept in an attribute, from which TextBoxes reads
 * it when the button is pressed.
 */
const button = ({ action, buttonLabel }: TextBoxLayout) => html`
  <div class="quorv-button-wrapper">
    <a class="pstory-link-navigateTo pstory-button quorv-ripple-closed" role="button" tabindex="0"
      action-id="${String(action)}">${markup(buttonLabel)}</a>
  </div>`;

/** Boxes that may have a button each. Everything except the button is read as one text. */
function boxesWithButtons(layout: ShownTextBoxes) {
  const separateFigures = settings.read("separateFigures");
  const hasIcons = layout.config?.renderBoxIcons;
  const name = `quorv-textbox${hasIcons ? " quorv-textbox-with-image" : ""}`;
  const boxes = layout.options.map((box) => {
    const figures = hasIcons
      ? [icon("quorv-textbox-image", box, layout), label(box), value(box)]
      : [value(box), label(box)];
    // A box without a button can be one text itself. With a button, only the figures are, so that
    // the button stays a control of its own.
    if (!separateFigures && !box.action) return html`<div class="${name}" role="text">${figures}</div>`;
    return html`
      <div class="${name}">
        <div class="quorv-textbox-top-container" role="text">${figures}</div>
        ${when(box.action, () => button(box))}
      </div>`;
  });
  return wrapper("quorv-textboxes-wrapper", layout, boxes);
}

const framed = (kind: string, draw: (layout: ShownTextBoxes) => MarkupValue) => (layout: ShownTextBoxes) =>
  buildFrame(kind, layout.class, draw(layout));

export const textBoxTemplates = {
  "pstory-block-textboxes": framed("textboxes", boxesWithButtons),
  "pstory-block-textboxes-bx1": framed("textboxes-bx1", ruledBoxes("bx1")),
  "pstory-block-textboxes-bx2": framed("textboxes-bx2", ruledBoxes("bx2")),
} satisfies Record<string, Template>;
