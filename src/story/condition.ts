import { type DataSource, Expression, withoutLog } from "#processing";

/**
 * Is a condition of the story true? One that can't be evaluated is not. That a variable has no value yet is no
 * failure: the customer has not chosen.
 */
export function isTrue(condition: string, model: DataSource) {
  try {
    return Boolean(new Expression(condition).eval(model, null, withoutLog));
  } catch {
    return false;
  }
}
