/** Columns take twelfths of their row. Shares instead of sizes cost no measuring, and follow when the phone is turned. */
export function shareOutWidth(card: Element) {
  for (const column of card.querySelectorAll<HTMLElement>(".pstory-hbox-column-frame")) {
    column.style.width = `${(100 * Number(column.dataset.width)) / 12}%`;
  }
}

/**
 * A part of the body with nothing to show, such as a chart without data, leaves its room to the others. Besides what the
 * layout has written, the places that blocks fill count.
 */
export function closeGaps(card: Element, filledPlaces: Element[]) {
  for (const part of card.querySelectorAll(".teaser-body, .teaser-body > .pstory-hbox-column-frame")) {
    const shows = filledPlaces.some((place) => part.contains(place)) || part.querySelector("img");
    part.classList.toggle("quorv-hide", !shows && !part.textContent?.trim());
  }
}
