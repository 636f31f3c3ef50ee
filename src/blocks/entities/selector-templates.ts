/*
 * Draws an entity selector as HTML in two separate pieces, the frame and the row of items, each a
 * template with its own id. The functions frame and items take the fixed class names and content
 * once and return the template that later receives the selector. For each entity, items works out
 * the picture and the list element with its action, id and selected state, then leaves the inside
 * to a DrawItem function. Icons and cards therefore differ only in the function and classes given
 * to them in the table at the end.
 */
import { html, type MarkupValue, markup, pictureAddress, settings, type Template, when } from "#core";
import type { ShownEntities } from "./entity-selector";
import type { EntityLayout } from "./processor";
import type { cardVersions, EntityVersion, iconVersions } from "./versions";

/** One element is frame, container and content of an entity selector. */
const frame =
  (kind: string, content: MarkupValue = ""): Template =>
  ({ class: className, catalogClass }: ShownEntities) =>
    html`
    <div class="pstory-block-frame pstory-block-entity-selector ${className} ${catalogClass} quorv-carousel-animate pstory-block-container pstory-block-content">
      <div class="quorv-carousel-inner-wrapper ${kind}">${content}</div>
    </div>`;

/** Some builds also have this frame, which hosts fill themselves. */
const plainFrame = ({ class: className }: ShownEntities) => html`
  <div class="pstory-block-frame pstory-block-entity-selector ${className}">
    <div class="${settings.read("containerClass")}">
      <div class="pstory-block-content">
        <div class="quorv-options-container quorv-carousel-animate quorv-carousel-wrapper">
          <div class="quorv-carousel-outer-wrapper"><div class="quorv-carousel-inner-wrapper"></div></div>
          <div class="pstory-entity-text"></div>
        </div>
      </div>
    </div>
  </div>`;

/**
 * Receives the picture as finished markup and returns what goes inside the list element, so it
 * only decides where the picture and the texts stand.
 */
type DrawItem = (entity: EntityLayout, picture: MarkupValue) => MarkupValue;

/** The items of a row. */
const items =
  (kind: string, draw: DrawItem): Template =>
  (selector: ShownEntities) =>
    html`${selector.options.map((entity) => {
      const icon = String(entity.icon ?? "");
      const address = pictureAddress(selector, icon);
      const picture = html`<img class="entity-img quorv-asset-loading" src="${address}" alt="">`;
      return html`
      <li class="quorv-item ${kind} pstory-button quorv-carousel-item pstory-entity-selector-item${when(entity.selected, () => " quorv-selected")} pstory-entity-${icon}"
        action-id="${entity.action}" pstory-id="${entity.id}">${draw(entity, picture)}</li>`;
    })}`;

/**
 * Ignores the entity, so an icon item shows no text; the frame for icons has an empty details
 * element beside it.
 */
const drawIcon: DrawItem = (_entity, picture) =>
  html`<div class="pstory-entity-icon quorv-accessibility-item">${picture}</div>`;

/** A text of an entity, if it has one, on its own line. */
export const line = (name: string, text?: string) =>
  when(
    text,
    () => html`
      <div class="${name}">${markup(text)}</div>`,
  );

/**
 * The same markup serves every card because it holds no figure of the entity. A card contains it
 * exactly once, either before the picture or after the container.
 */
const gauge = html`<div class="entity-spending-percentage"><div class="spending-percentage-filler"></div></div>`;

/** The gauge is at the bottom of the card, or on its picture. */
const drawCard =
  (isGaugeOnPicture: boolean): DrawItem =>
  ({ text, text2, text3, text4 }, picture) =>
    html`
    <div class="entity-container quorv-accessibility-item">
      <div class="pstory-entity-icon">${isGaugeOnPicture ? gauge : ""}${picture}</div>
      <div class="entity-card-details">
        ${line("entity-text2", text2)}
        <div class="entity-center-text">${line("entity-text", text)}${line("entity-text3", text3)}</div>
        ${line("entity-text4", text4)}
      </div>
    </div>
    ${isGaugeOnPicture ? "" : gauge}`;

/** The templates of the items, for every version of a sub-type. */
type ItemsOf<SubType extends string, Versions extends Readonly<Record<string, EntityVersion>>> = Record<
  `pstory-block-entity-selector-${SubType}-es${Versions[keyof Versions]["catalogNumber"]}`,
  Template
>;

/**
 * Item ids end in the catalogNumber of a version, so number 3 among the cards belongs to the id
 * ending in "cards-es3", which puts the gauge on the picture.
 */
export const entitySelectorTemplates: Record<string, Template> &
  ItemsOf<"icons", typeof iconVersions> &
  ItemsOf<"cards", typeof cardVersions> = {
  "pstory-block-entity-selector": plainFrame,
  "pstory-block-entity-selector-icons": frame("quorv-icons", html`<div class="pstory-entity-details"></div>`),
  "pstory-block-entity-selector-cards": frame(""),
  "pstory-block-entity-selector-icons-es1": items("quorv-ES1-icon", drawIcon),
  "pstory-block-entity-selector-icons-es3": items("quorv-ES3-icon", drawIcon),
  "pstory-block-entity-selector-cards-es1": items("quorv-card quorv-ES1-card", drawCard(false)),
  "pstory-block-entity-selector-cards-es3": items("quorv-card quorv-ES3-card", drawCard(true)),
};
