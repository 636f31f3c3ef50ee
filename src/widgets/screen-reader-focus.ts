import { browserDetector } from "#core";

/**
 * Moves the focus to an element that was just drawn. Screen readers take a moment to notice it and fall back to the top
 * of the page until then, so it is told ten times.
 */
export function focusForScreenReader(element: HTMLElement, until: AbortSignal) {
  const isOnDesktop = browserDetector.getBrowserData().deviceType === "quorv-desktop";
  if (isOnDesktop) element.tabIndex = 0;
  else if (!element.hasAttribute("tabindex")) element.tabIndex = -1;
  let left = 10;
  const timer = setInterval(() => {
    if (!until.aborted) element.focus();
    left -= 1;
    if (until.aborted || left === 0) clearInterval(timer);
  }, 10);
}
