import { focusUnlessTyping, focusWithoutRing, isOnDesktop } from "#core";

/**
 * Moves the focus to a new element. Screen readers need a moment to notice it, and move the focus back to the top of
 * the page until then. So the focus is set ten times, unless the customer has moved it.
 */
export function focusForScreenReader(element: HTMLElement, signal: AbortSignal) {
  if (isOnDesktop()) element.tabIndex = 0;
  focusUnlessTyping(element);
  let triesLeft = 9;
  const timer = setInterval(() => {
    const hasMovedOn = ![element, document.body].includes(document.activeElement as HTMLElement);
    if (triesLeft === 0 || hasMovedOn || signal.aborted) clearInterval(timer);
    else focusWithoutRing(element);
    triesLeft -= 1;
  }, 10);
}
