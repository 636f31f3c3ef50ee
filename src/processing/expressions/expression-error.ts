/** Names the expression that failed and, after it, the reason. The trace is that of the reason, if there is one. */
export class ExpressionError extends Error {
  constructor(
    message: string,
    cause?: unknown,
    /** Nothing went wrong but that the result is empty. */
    readonly isWithoutValue = false,
  ) {
    const { message: reason, stack } = (
      typeof cause === "string" ? { message: cause } : Object(cause)
    ) as Error;
    super(reason ? `${message}\n\t Error message: ${reason}` : message);
    this.stack = stack;
  }
}
