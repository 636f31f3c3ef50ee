import { focusQuietly } from "#core";

/** Where a card is in the window, in pixels. */
type Place = Pick<DOMRect, "left" | "top">;

/** The card whose story was opened last, and where it was then. */
let opened: { cardId: string; place: Place } | undefined;

export function rememberPlace(card: Element) {
  opened = { cardId: card.id, place: card.getBoundingClientRect() };
}

/** Scrolls the elements around a card until it is in this place. */
function scrollTo(card: Element, place: Place) {
  for (let around = card.parentElement; around; around = around.parentElement) {
    const { left, top } = card.getBoundingClientRect();
    around.scrollBy({ left: left - place.left, top: top - place.top, behavior: "instant" });
  }
}

/** Called when a story was closed: scrolls its card back to where it was, and gives it the focus. */
export function returnTo(card: HTMLElement) {
  const place = opened?.cardId === card.id ? opened.place : undefined;
  if (!place) card.scrollIntoView({ block: "nearest" });
  else {
    const list = card.parentElement as HTMLElement;
    // Cards out of view have only an estimated height until they are laid out.
    list.style.setProperty("--quorv-out-of-view", "visible");
    scrollTo(card, place);
    // At this point all cards have their final height.
    requestAnimationFrame(() =>
      requestAnimationFrame(() => {
        list.style.removeProperty("--quorv-out-of-view");
        scrollTo(card, place);
      }),
    );
  }
  focusQuietly(card.querySelector<HTMLElement>("[tabindex='0']") ?? card);
}
