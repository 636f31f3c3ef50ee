/**
 * Aborts a signal. Called without a reason, `abort()` makes an exception whose stack keeps all that runs at the moment
 * in memory, such as the next widget, for as long as anything refers to the signal.
 */
export const abort = (life?: AbortController) => life?.abort("ended");
