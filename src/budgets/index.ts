/** The monthly budgets of a customer, and the screen on which they are set. */
import "./templates";

export { BudgetsWidget } from "./budgets-widget";
