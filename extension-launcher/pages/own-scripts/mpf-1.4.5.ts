import { canGoBackIn } from "./going-back";

const { $, launch, zintx } = window;
const { history: pages } = $.mobile.navigate;

history.go = (delta) => {
  zintx.info(`Overriding history.go: ${delta}`);
  const steps = Number.parseInt(String(delta), 10);
  for (let step = steps; step < 0; step++) $.mobile.back();
};

canGoBackIn(pages, "canGoBack activeIndex: ");

/** Where the app's own back button comes in. */
function customGoBack() {
  zintx.info(`customGoBack activeIndex: ${pages.activeIndex}`);
  $.mobile.back();
}

Object.assign(launch, { customGoBack });

// The framework's own way back stays.
launch.initHook(() => {});
