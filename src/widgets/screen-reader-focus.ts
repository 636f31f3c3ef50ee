import { focusWithoutRing, isOnDesktop } from "#core";

/**
 * Moves the focus to an element that was just drawn. Screen readers take a moment to notice it and fall back to the top
 * of the page until then, so the focus is set ten times, unless the customer has gone on to something else.
 */
export function focusForScreenReader(element: HTMLElement, signal: AbortSignal) {
  if (isOnDesktop()) element.tabIndex = 0;
  focusWithoutRing(element);
  let triesLeft = 9;
  const timer = setInterval(() => {
    const hasMovedOn = ![element, document.body].includes(document.activeElement as HTMLElement);
    if (triesLeft === 0 || hasMovedOn || signal.aborted) clearInterval(timer);
    else focusWithoutRing(element);
    triesLeft -= 1;
  }, 10);
}
