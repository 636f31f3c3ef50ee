import { focusQuietly } from "#core";

/** The card whose story was opened last, and its distance from the top of the window in pixels. */
let place: { cardId: string; top: number } | undefined;

const topOf = (card: Element) => card.getBoundingClientRect().top;

export function rememberPlace(card: Element) {
  place = { cardId: card.id, top: topOf(card) };
}

/** Scrolls the elements around a card until it is at this distance from the top of the window. */
function scrollTo(card: Element, top: number) {
  for (let around = card.parentElement; around; around = around.parentElement) {
    around.scrollTop += topOf(card) - top;
  }
}

/** Called when a story was closed: scrolls its card back to where it was, and gives it the focus. */
export function returnTo(card: HTMLElement) {
  const top = place?.cardId === card.id ? place.top : undefined;
  if (top === undefined) card.scrollIntoView({ block: "nearest" });
  else {
    const list = card.parentElement as HTMLElement;
    // Cards out of view have only an estimated height until they are laid out.
    list.style.setProperty("--quorv-out-of-view", "visible");
    scrollTo(card, top);
    // By then all cards have their final height.
    requestAnimationFrame(() =>
      requestAnimationFrame(() => {
        list.style.removeProperty("--quorv-out-of-view");
        scrollTo(card, top);
      }),
    );
  }
  focusQuietly(card.querySelector<HTMLElement>("[tabindex='0']") ?? card);
}
