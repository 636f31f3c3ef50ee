import type { PageHistory } from "../globals";

/** Replaces the framework's `back`: it shows the previous page through the fragment of the address. */
export function goBackByFragment(history: PageHistory) {
  window.$.mobile.back = () => {
    const { activeIndex } = history;
    const previous = history.getPrev()?.pageUrl;
    if (!previous) return;
    location.hash = previous;
    history.activeIndex = activeIndex - 1;
  };
}

/** For versions with the newer history, which the loader does not use. */
export function canGoBackIn(history: PageHistory, logLabel: string) {
  window.launch.canGoBack = () => {
    window.zintx.info(`${logLabel}${history.activeIndex}`);
    return history.activeIndex > 1;
  };
}
