/**
 * The width of a column is given in twelfths of its row. It is set in per cent, so that it stays correct when the phone
 * is turned.
 */
export function setColumnWidths(card: Element) {
  for (const column of card.querySelectorAll<HTMLElement>(".pstory-hbox-column-frame")) {
    column.style.width = `${(100 * Number(column.dataset.width)) / 12}%`;
  }
}

/**
 * Hides each part of the body that shows nothing, such as a chart without data, so that the others get its width. A part
 * shows something if the layout has written a text or a drawing there, or if a block draws into it.
 */
export function hideEmptyParts(card: Element, filledSlots: Element[]) {
  for (const part of card.querySelectorAll(".teaser-body, .teaser-body > .pstory-hbox-column-frame")) {
    const shows = filledSlots.some((slot) => part.contains(slot)) || part.querySelector("img, svg, canvas");
    part.classList.toggle("quorv-hide", !shows && !part.textContent?.trim());
  }
}
