/** Columns take twelfths of their row. Shares instead of sizes cost no measuring, and follow when the phone is turned. */
export function shareOutWidth(card: Element) {
  for (const column of card.querySelectorAll<HTMLElement>(".pstory-hbox-column-frame")) {
    column.style.width = `${(100 * Number(column.dataset.width)) / 12}%`;
  }
}

/** The place of a block that has drawn something: nothing else in the body of a card has an id. */
const filledPlace = "[id]:not(:empty)";

/** A part of the body with nothing to show, such as a chart without data, leaves its room to the others. */
export function closeGaps(card: Element) {
  for (const part of card.querySelectorAll(".teaser-body, .teaser-body > .pstory-hbox-column-frame")) {
    const shows = part.matches(filledPlace) || part.querySelector(`img, ${filledPlace}`);
    part.classList.toggle("quorv-hide", !shows && !part.textContent?.trim());
  }
}
