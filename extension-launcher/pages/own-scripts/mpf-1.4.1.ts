import { canGoBackIn, goBackByFragment } from "./going-back";

const { $, launch, zintx } = window;

launch.initHook(() => goBackByFragment($.mobile.navigate.history));
canGoBackIn($.mobile.navigate.history, "activeIndex: ");

function show(value: unknown) {
  zintx.info(`Overriding Error: ${value}`);
  zintx.showError(String(value));
}

/** Every error that an extension creates is shown, and stays the error that its code may catch. */
window.Error = new Proxy(Error, {
  apply(error, self, values) {
    show(values[0]);
    return Reflect.apply(error, self, values);
  },
  construct(error, values, created) {
    show(values[0]);
    return Reflect.construct(error, values, created);
  },
});
