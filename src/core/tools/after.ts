/** Calls back after some time, unless the signal was aborted by then. */
export const after = (milliseconds: number, signal: AbortSignal, callback: () => void) =>
  setTimeout(() => {
    if (!signal.aborted) callback();
  }, milliseconds);
