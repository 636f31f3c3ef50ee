/*
 * Builds the markup of the entity list in three arrangements that share their pictures, lines and
 * buttons. Each template puts one arrangement into a frame, and listOf draws the options in their
 * order. Every item carries its position as data, from which EntityList finds the entity of a
 * pressed button. EntityList also finds buttons and texts by the class names used here, so the two
 * must change together.
 */
import {
  displayedText,
  html,
  type MarkupValue,
  markup,
  pictureAddress,
  settings,
  type Template,
  when,
} from "#core";
import { buildFrame } from "#story";
import type { ShownEntityList } from "./entity-list";
import type { EntityListItemLayout } from "./processor";

/**
 * The element is drawn even if the text is missing.
 */
const line = (name: string, text?: string) => html`<div class="${name}">${markup(text)}</div>`;

const logo = (className: string, { icon }: EntityListItemLayout, list: ShownEntityList) =>
  when(icon, () => {
    const address = pictureAddress(list, String(icon));
    // The empty alt text makes screen readers skip the picture. The entity's texts are beside it.
    return html`<img class="${className} quorv-asset-loading" src="${address}" alt="">`;
  });

/** The entity is the button's description, so that buttons with the same text can be told apart. */
const button = (
  { id, action, buttonLink, buttonLabel, entityTitle }: EntityListItemLayout,
  { texts }: ShownEntityList,
) =>
  when(buttonLink, () => {
    // EntityList adds this hint only in builds with separate figures. With it, the spoken label is
    // the button's text, a comma and the hint. Without it, the link's own text is read.
    const hint = texts?.doubleTabButton;
    const label = when(hint, () => html` aria-label="${displayedText(buttonLabel ?? "")}, ${hint}"`);
    return html`
      <div class="quorv-button-wrapper">
        <a id="${id}" class="pstory-link-navigateTo pstory-button quorv-ripple-closed" action-id="${action}" role="button" tabindex="0"
          aria-description="${displayedText(entityTitle ?? "")}"${label}>${markup(buttonLabel)}</a>
      </div>`;
  });

/** Screen readers read an element with this role as one text, and miss a button inside it. */
const role = ({ buttonLink }: EntityListItemLayout) => when(!buttonLink, () => html` role="text"`);

const listOf = (
  className: string,
  { options, class: own }: ShownEntityList,
  draw: (item: EntityListItemLayout, i: number) => MarkupValue,
) => html`
  <div class="pstory-block-content"><div class="${className} ${own}">${options.map(draw)}</div></div>`;

const buttonClass = ({ buttonLink }: EntityListItemLayout) =>
  buttonLink ? "quorv-with-button" : "quorv-without-button";

/** The button of an entity is among its texts. */
const withButtonInside = (list: ShownEntityList) =>
  listOf("quorv-textboxes-wrapper", list, (item, i) => {
    // The first label is drawn only beside a picture, so an entity without an icon shows just its
    // title and second label.
    const { icon, entityTitle, entityLabel1, entityLabel2 } = item;
    const picture = icon ? "quorv-textbox-with-image" : "quorv-textbox-without-image";
    return html`
      <div class="quorv-textbox ${picture} ${buttonClass(item)}" data-entity-index="${i}"${role(item)}>
        ${logo("quorv-textbox-image", item, list)}
        ${line("quorv-value", entityTitle)}
        ${when(icon, () => line("quorv-last-payment", entityLabel1))}
        ${line("quorv-label", entityLabel2)}
        ${button(item, list)}
      </div>`;
  });

/** The texts of an entity are read as one, and its button is separate. */
const withSeparateButton = (list: ShownEntityList) =>
  listOf("quorv-entity-textboxes-wrapper", list, (item, i) => {
    // Each class starts with a space because they are joined without one, directly after the first
    // class. An entity with an icon but no button gets "quorv-entity-textbox
    // quorv-without-button".
    const missing = [
      !item.icon && " quorv-entity-textbox-without-image",
      !item.buttonLink && " quorv-without-button",
    ];
    // The inner container can have its role even if there is a button, because the button is
    // outside it. EntityList puts the spoken label on that container.
    return html`
      <div class="quorv-entity-textbox${missing.filter(Boolean).join("")}" data-entity-index="${i}">
        <div class="quorv-entity-textbox-top-container" role="text">
          ${logo("quorv-entity-textbox-image", item, list)}
          ${line("quorv-label", item.entityTitle)}
          ${line("quorv-last-payment", item.entityLabel1)}
          ${line("quorv-value", item.entityLabel2)}
        </div>
        ${button(item, list)}
      </div>`;
  });

/** The project decides which of the two labels comes first. */
const withLabelOrder = (list: ShownEntityList) =>
  listOf("quorv-entity-textboxes-wrapper", list, (item, i) => {
    // The wrapper around the picture has its own condition below, so an entity without an icon
    // leaves no empty box.
    const picture = logo("quorv-entity-textbox-image", item, list);
    const pictureClass = item.icon ? "quorv-entity-textbox-with-image" : "quorv-entity-textbox-without-image";
    // This array must be new for each item, because reverse changes it in place. With the amount
    // at the bottom, entityLabel1 comes first and entityLabel2 last.
    const labels = [line("quorv-label", item.entityLabel2), line("quorv-last-payment", item.entityLabel1)];
    return html`
      <div class="quorv-entity-textbox ${pictureClass} ${buttonClass(item)}" data-entity-index="${i}"${role(item)}>
        ${when(item.icon, () => html`<div class="quorv-entity-textbox-image-wrapper">${picture}</div>`)}
        <div class="quorv-entity-textbox-info-wrapper">
          ${line("quorv-value", item.entityTitle)}
          ${list.isEntityListAmountOnBottom ? labels.reverse() : labels}
          ${button(item, list)}
        </div>
      </div>`;
  });

/**
 * For "el3" this gives two classes, the common one and one that ends with "-el3".
 */
const kind = (version: string) => `entity-sub-transactions pstory-block-entity-sub-transactions-${version}`;

/**
 * The template without a version in its name is "el1". It reads the setting at each drawing, and
 * the same setting decides in EntityList about the hint and the spoken labels. "el4" has separate
 * buttons whatever the setting is, so its buttons can be without a hint.
 */
export const entityListTemplates = {
  "pstory-block-entity-sub-transactions": (list: ShownEntityList) =>
    buildFrame(
      kind("el1"),
      "",
      settings.read("separateFigures") ? withSeparateButton(list) : withButtonInside(list),
    ),
  "pstory-block-entity-sub-transactions-el3": (list: ShownEntityList) =>
    buildFrame(kind("el3"), "", withLabelOrder(list)),
  "pstory-block-entity-sub-transactions-el4": (list: ShownEntityList) =>
    buildFrame(kind("el4"), "", withSeparateButton(list)),
} satisfies Record<string, Template>;
