/**
 * A callback that lasts as long as a signal. Then it lets go of all that it holds, so that a request without a reply
 * keeps no widget in memory. What is called afterwards, if anything, must not hold the widget.
 */
export function unlessAborted<Values extends unknown[]>(
  signal: AbortSignal,
  callback: (...values: Values) => void,
  afterwards?: () => void,
) {
  let held: typeof callback | undefined = signal.aborted ? undefined : callback;
  signal.addEventListener("abort", () => {
    held = undefined;
  });
  return (...values: Values) => {
    if (held) held(...values);
    else afterwards?.();
  };
}
