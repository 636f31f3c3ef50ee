import { focusUnlessTyping, isOnPhone, latestInput, layOutSkippedRows } from "#core";

/** The position of a card in the window, in pixels. */
type Position = Pick<DOMRect, "left" | "top">;

interface OpenedCard {
  /** Its id, followed by those of the cards below it, and of those above it from the nearest on. */
  cardIds: string[];
  position: Position;
}

/** The card whose story was opened last. */
let opened: OpenedCard | undefined;

export function rememberCardPosition(card: Element) {
  const cardIds = [...(card.parentElement?.children ?? [])].map(({ id }) => id);
  const above = cardIds.splice(0, cardIds.indexOf(card.id));
  opened = { cardIds: [...cardIds, ...above.reverse()], position: card.getBoundingClientRect() };
}

/** That card or, if it is no longer in the list, the next one that is still there. */
export function findOpenedCard(list: Element) {
  const cards = [...list.children] as HTMLElement[];
  const id = opened?.cardIds.find((each) => cards.some((card) => card.id === each));
  return cards.find((card) => card.id === id);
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

/** How far the elements around a card are scrolled, in sum. */
function scrolledAround(card: Element) {
  let distance = 0;
  for (let around = card.parentElement; around; around = around.parentElement) {
    distance += around.scrollLeft + around.scrollTop;
  }
  return distance;
}

/**
 * Called when a story was closed: scrolls its card back to where it was, and gives it the focus. The card stays there
 * while those above it change their heights, as when pictures load, until the customer scrolls or taps.
 */
export function returnToCard(card: HTMLElement) {
  const list = card.parentElement as HTMLElement;
  // Cards out of view have only an estimated height until they are laid out.
  layOutSkippedRows(list);
  if (opened && card === findOpenedCard(list)) scrollTo(card, opened.position);
  else card.scrollIntoView({ block: "nearest", behavior: "instant" });

  // Safari doesn't correct the scroll position itself.
  const position = card.getBoundingClientRect();
  const input = latestInput();
  let scrolled = scrolledAround(card);
  const observer = new ResizeObserver(() => {
    if (latestInput() === input && scrolledAround(card) === scrolled) {
      scrollTo(card, position);
      // After the phone was turned, this place may be below the screen.
      if (position.top > innerHeight) card.scrollIntoView({ block: "nearest", behavior: "instant" });
      scrolled = scrolledAround(card);
    } else observer.disconnect();
  });
  for (const each of list.children) observer.observe(each);
  focusUnlessTyping(card.querySelector<HTMLElement>("[tabindex='0']") ?? card);
}
