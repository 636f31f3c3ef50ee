/*
 * Lays out a card whose body is a row of tappable pictures with two texts each. The shared header
 * comes first, then the body with one item per displayed option, then the links. The card's
 * wrapper adds no buttons of its own, so they are drawn here.
 */
import { html, isShown, keepMinusesInFront, when } from "#core";
import type { CardBlock } from "../card-context";
import type { TeaserOption } from "../records";
import { buttons, type CardPart, header, slotAttribute } from "./frame";
import { cardPicture } from "./pictures";

/** Up to three entities, such as budgets. Each is a button, and the block draws a ring around its picture. */
export const entities: CardPart = (card) => {
  const selector = card["entity-selector1"];
  // This tests `options`, while the items below come from `displayedOptions`. A card without the
  // selector block still gets its header, but no body.
  const empty = isShown(selector?.options) ? "" : "quorv-empty-entity-selector";
  return html`
    <div class="quorv-entity-selector-template ${empty}">
      ${header(card)}
      ${when(
        selector,
        (block) => html`
          <div class="teaser-body quorv-entity-container"${slotAttribute(card, "entity-selector1")}>
            ${block.displayedOptions?.map((option) => entity(option, block))}
          </div>`,
      )}
      ${when(card.buttons, () => buttons(card, "button"))}
    </div>`;
};

/**
 * The folder of the picture comes from the selector and its name from the option, so both are
 * passed in. The label takes the texts as they are; only the visible ones go through
 * `keepMinusesInFront`.
 */
const entity = ({ id, action, icon, text, text2 }: TeaserOption, selector: CardBlock) => html`
  <li class="quorv-item quorv-entity-selector-item quorv-accessibility-item" role="button" aria-label="${text}, ${text2}">
    <div class="quorv-entity-wrapper">
      <div class="quorv-entity pstory-button" action-id="${action}" pstory-id="${id}">
        <img class="entity-img quorv-asset-loading" src="${cardPicture(selector, icon)}" alt="">
      </div>
    </div>
    <div class="quorv-entity-details">
      <div class="entity-text">${keepMinusesInFront(text)}</div>
      <div class="entity-text2">${keepMinusesInFront(text2)}</div>
    </div>
  </li>`;
