import { type DataSource, Expression, withoutLog } from "#processing";

/**
 * Is a condition of the story true? One that can't be evaluated is false. It is not logged: the customer may not have
 * chosen yet, so that a variable has no value.
 */
export function holds(condition: string, model: DataSource) {
  try {
    return Boolean(new Expression(condition).eval(model, null, withoutLog));
  } catch {
    return false;
  }
}
