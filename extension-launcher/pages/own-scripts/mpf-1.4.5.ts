import { canGoBackIn } from "./going-back";

const { $, launch, zintx } = window;
const { history: pages } = $.mobile.navigate;

history.go = (delta) => {
  zintx.info(`Overriding history.go: ${delta}`);
  const steps = Number.parseInt(String(delta), 10);
  for (let step = steps; step < 0; step++) $.mobile.back();
};

canGoBackIn(pages, "canGoBack activeIndex: ");

/** Called by the back button of the app. */
function customGoBack() {
  zintx.info(`customGoBack activeIndex: ${pages.activeIndex}`);
  $.mobile.back();
}

Object.assign(launch, { customGoBack });

// This version keeps the framework's own `back`.
launch.initHook(() => {});
