/** Its message names the expression that failed, then the reason. It has the stack of the reason, if there is one. */
export class ExpressionError extends Error {
  constructor(
    message: string,
    cause?: unknown,
    /** The expression is valid, but its result is empty. */
    readonly isWithoutValue = false,
  ) {
    const { message: reason, stack } = (
      typeof cause === "string" ? { message: cause } : Object(cause)
    ) as Error;
    super(reason ? `${message}\n\t Error message: ${reason}` : message);
    this.stack = stack;
  }
}
