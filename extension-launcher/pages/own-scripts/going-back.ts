import type { PageHistory } from "../globals";

/** Replaces the framework's way back: the page before the present one is shown by its position in this page's address. */
export function goBackByFragment(history: PageHistory) {
  window.$.mobile.back = () => {
    const { activeIndex } = history;
    const previous = history.getPrev()?.pageUrl;
    if (!previous) return;
    location.hash = previous;
    history.activeIndex = activeIndex - 1;
  };
}

/** For versions with the newer history, which the loader does not know. */
export function canGoBackIn(history: PageHistory, logLabel: string) {
  window.launch.canGoBack = () => {
    window.zintx.info(`${logLabel}${history.activeIndex}`);
    return history.activeIndex > 1;
  };
}
