// A small replacement of the host app's DOM library, with what the launch pages use.
{
  /** @type {Map<string, () => void>} */
  const listeners = new Map();

  Object.assign(window, {
    $: Object.assign(
      () => ({
        on: (/** @type {string} */ event, /** @type {() => void} */ listener) =>
          listeners.set(event, listener),
      }),
      { announce: (/** @type {string} */ event) => listeners.get(event)?.() },
    ),
  });
}
