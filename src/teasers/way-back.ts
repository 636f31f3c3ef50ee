import { focusQuietly } from "#core";

/** Where the card stood whose story was opened last, in pixels from the top of the window. */
let place: { cardId: string; top: number } | undefined;

const topOf = (card: Element) => card.getBoundingClientRect().top;

export function rememberPlace(card: Element) {
  place = { cardId: card.id, top: topOf(card) };
}

/** Whatever scrolls around a card makes up for its distance from a place. */
function scrollTo(card: Element, top: number) {
  for (let around = card.parentElement; around; around = around.parentElement) {
    around.scrollTop += topOf(card) - top;
  }
}

/** Brings the customer back from a story: its card stands where it stood, and keys go on from there. */
export function returnTo(card: HTMLElement) {
  const top = place?.cardId === card.id ? place.top : undefined;
  if (top === undefined) card.scrollIntoView({ block: "nearest" });
  else {
    const list = card.parentElement as HTMLElement;
    // Cards out of view have no height of their own until they were laid out once.
    list.style.setProperty("--quorv-out-of-view", "visible");
    scrollTo(card, top);
    // Only then have all of them the size that they keep.
    requestAnimationFrame(() =>
      requestAnimationFrame(() => {
        list.style.removeProperty("--quorv-out-of-view");
        scrollTo(card, top);
      }),
    );
  }
  focusQuietly(card.querySelector<HTMLElement>("[tabindex='0']") ?? card);
}
