// Stands in for the host app's DOM library: only what the launch pages use.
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
