import { type DataSource, Expression, quietly } from "#processing";

/**
 * Does a condition of the story hold? One that can't be worked out does not. That a variable has no value yet is no
 * failure: the customer has not chosen.
 */
export function holds(condition: string, model: DataSource) {
  try {
    return Boolean(new Expression(condition).eval(model, null, quietly));
  } catch {
    return false;
  }
}
