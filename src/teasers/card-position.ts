import { focusWithoutRing, isOnPhone, layOutSkippedRows } from "#core";

/** The position of a card in the window, in pixels. */
type Position = Pick<DOMRect, "left" | "top">;

/** The card whose story was opened last, the one beside it, and its position then. */
let opened: { cardId: string; neighbourId?: string; position: Position } | undefined;

export function rememberCardPosition(card: Element) {
  const neighbour = card.nextElementSibling ?? card.previousElementSibling;
  opened = { cardId: card.id, neighbourId: neighbour?.id, position: card.getBoundingClientRect() };
}

/** Called when that card is no longer in the list: the one beside it takes its place. */
export function replaceOpenedCard(cardId: string) {
  if (opened?.cardId !== cardId) return;
  opened.cardId = opened.neighbourId ?? "";
  return document.getElementById(opened.cardId);
}

/** Scrolls the elements around a card until it is at this position. */
function scrollTo(card: Element, position: Position) {
  for (let around = card.parentElement; around; around = around.parentElement) {
    const { left, top } = card.getBoundingClientRect();
    // On phones the carousel itself moves its cards sideways, also a little with the finger that taps one.
    const sideways = isOnPhone() ? 0 : left - position.left;
    around.scrollBy({ left: sideways, top: top - position.top, behavior: "instant" });
  }
}

/** Called when a story was closed: scrolls its card back to where it was, and gives it the focus. */
export function returnToCard(card: HTMLElement) {
  const position = opened?.cardId === card.id ? opened.position : undefined;
  if (!position) card.scrollIntoView({ block: "nearest" });
  else {
    // Cards out of view have only an estimated height until they are laid out.
    layOutSkippedRows(card.parentElement as HTMLElement, () => scrollTo(card, position));
    scrollTo(card, position);
  }
  focusWithoutRing(card.querySelector<HTMLElement>("[tabindex='0']") ?? card);
}
