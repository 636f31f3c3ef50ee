import { canGoBackIn, goBackByFragment } from "./going-back";

const { $, launch, zintx } = window;

launch.initHook(() => goBackByFragment($.mobile.navigate.history));
canGoBackIn($.mobile.navigate.history, "activeIndex: ");

function show(value: unknown) {
  zintx.info(`Overriding Error: ${value}`);
  zintx.showError(String(value));
}

/** Shows every error that an extension creates. Its code can still catch the error. */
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
