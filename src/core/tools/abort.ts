/**
 * Aborts a controller. Without a reason, the browser's own `abort()` creates an exception, whose stack keeps everything
 * that runs at the moment in memory, such as the next widget.
 */
export const abort = (controller?: AbortController) => controller?.abort("ended");
