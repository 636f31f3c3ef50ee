/*
 * Draws the calendar part of a card from the blocks in its context. The month is only an empty
 * grid, and the totals stand beside it as plain text. One text among the four labels and values is
 * enough to bring up both rows: with only incomingValue set, the outgoing row is drawn too, but
 * empty. The month is hidden from screen readers, while the totals lie outside that element and
 * can still be read.
 */
import { html, keepMinusesInFront, when } from "#core";
import type { CardBlock, CardContext } from "../card-context";
import { blockIdAttribute, type CardPart, slotAttribute } from "./frame";

/** A month, and beside it the money that went out and came in. The block draws the days. */
export const calendar: CardPart = (card) => html`
  <div class="teaser-body pstory-calendar"${slotAttribute(card, "calendar1")}>
    <div class="quorv-calendar-body-main">
      <div class="quorv-calendar-container" aria-hidden="true"${blockIdAttribute(card.calendar1)}>
        <div class="quorv-calendar-inner-container">
          <div class="quorv-calendar quorv-calendar-inlined">
            <div class="quorv-calendar-inner">
              <div class="quorv-calendar-months">
                <div class="quorv-calendar-month"><div class="quorv-calendar-days"></div></div>
              </div>
            </div>
          </div>
        </div>
      </div>
      ${when(
        hasTotals(card),
        () => html`
        <div class="quorv-calendar-data-container">
          ${total("outgoing", card.outGoingLabel, card.outGoingValue)}
          ${total("ingoing", card.incomingLabel, card.incomingValue)}
        </div>`,
      )}
    </div>
  </div>`;

/** Without totals the month has the whole width. */
const hasTotals = ({ outGoingLabel, outGoingValue, incomingLabel, incomingValue }: CardContext) =>
  [outGoingLabel, outGoingValue, incomingLabel, incomingValue].some((block) => block?.text);

/**
 * The direction is the prefix of three class names, so "ingoing" gives "ingoing-container",
 * although the context calls its fields incoming. Label and value may each be missing, since one
 * filled text draws both rows; keepMinusesInFront must therefore cope with undefined.
 */
const total = (direction: string, label?: CardBlock, value?: CardBlock) => html`
  <div class="${direction}-container">
    <div class="${direction}-label"${blockIdAttribute(label)}>${label?.text}</div>
    <div class="${direction}-amount"${blockIdAttribute(value)}>${keepMinusesInFront(value?.text)}</div>
  </div>`;
