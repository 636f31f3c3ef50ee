/** Columns take twelfths of their row. Shares need no measuring and stay right when the phone is turned. */
export function shareOutWidth(card: Element) {
  for (const column of card.querySelectorAll<HTMLElement>(".pstory-hbox-column-frame")) {
    column.style.width = `${(100 * Number(column.dataset.width)) / 12}%`;
  }
}

/**
 * Hides each part of the body that shows nothing, such as a chart without data, so that the others get its width. A part
 * shows something if the layout has written a text or a picture there, or if a block draws into it.
 */
export function closeGaps(card: Element, filledSlots: Element[]) {
  for (const part of card.querySelectorAll(".teaser-body, .teaser-body > .pstory-hbox-column-frame")) {
    const shows = filledSlots.some((slot) => part.contains(slot)) || part.querySelector("img");
    part.classList.toggle("quorv-hide", !shows && !part.textContent?.trim());
  }
}
