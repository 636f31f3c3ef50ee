/**
 * A callback that lasts as long as a signal. Then it does nothing and lets go of all that it holds: a request that is
 * never answered keeps no widget in memory.
 */
export function unlessAborted<Values extends unknown[]>(
  signal: AbortSignal,
  callback: (...values: Values) => void,
) {
  let held: typeof callback | undefined = signal.aborted ? undefined : callback;
  signal.addEventListener("abort", () => {
    held = undefined;
  });
  return (...values: Values) => held?.(...values);
}
