/** Runs a step later, unless the signal has ended by then: what the step would touch is gone. */
export const after = (milliseconds: number, signal: AbortSignal, step: () => void) =>
  setTimeout(() => {
    if (!signal.aborted) step();
  }, milliseconds);
