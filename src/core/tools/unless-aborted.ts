/**
 * Wraps a callback, which is no longer called once the signal is aborted. It is then also released from memory, with
 * the widget that it refers to, even if a request never gets a reply. `otherwise` is called instead, and must not
 * refer to the widget.
 */
export function unlessAborted<Values extends unknown[]>(
  signal: AbortSignal,
  callback: (...values: Values) => void,
  otherwise?: () => void,
) {
  let current: typeof callback | undefined = signal.aborted ? undefined : callback;
  signal.addEventListener("abort", () => {
    current = undefined;
  });
  return (...values: Values) => {
    if (current) current(...values);
    else otherwise?.();
  };
}
