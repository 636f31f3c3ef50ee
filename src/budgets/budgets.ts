import { containsScript, isPlainMap, listOf, type PlainMap, readFlag } from "#core";
import { readAmount, readText } from "#processing";

/** A spending category with its monthly budget, if it has one. */
export interface Budget {
  budgetKey: string | number;
  budgetKeyDisplayName?: string;
  /** The category has a budget only if both are true. */
  budgetActivation?: boolean;
  isBudgeted?: boolean;
  budgetAmount?: number;
  budgetRecommendedAmount?: number;
  budgetAvgMonthlySpending?: number;
}

/** The budget that a story or card has recommended, and why. */
export interface Recommendation {
  recommendedBudgetKey: unknown;
  recommendedBudgetAmount?: number;
  percentage?: unknown;
  trend?: unknown;
}

export type BudgetGroup = "recommended" | "subscribed" | "available";

/** Some servers send these amounts as texts, such as "$1,200.50". */
const amounts = [
  "budgetAmount",
  "budgetRecommendedAmount",
  "budgetAvgMonthlySpending",
  "recommendedBudgetAmount",
  "percentage",
];

/** The fields that the screen shows. A server may send a text for each language. */
const writtenFields = ["budgetKey", "budgetKeyDisplayName", "recommendedBudgetKey", "trend", ...amounts];

/** A record in the customer's language, without fields that can't be written: one would break the whole screen. */
function readFields(record: PlainMap) {
  const { budgetActivation, isBudgeted } = record;
  const fields: PlainMap = {
    ...record,
    budgetActivation: readFlag(budgetActivation),
    isBudgeted: readFlag(isBudgeted),
  };
  for (const name of writtenFields) {
    fields[name] = readText(record[name]);
    if (typeof fields[name] === "object") delete fields[name];
  }
  for (const name of amounts) {
    const amount = readAmount(fields[name]);
    if (!Number.isNaN(amount)) fields[name] = amount;
  }
  return fields;
}

/** Reads the categories from a server's reply or a host's payload. Returns undefined if there are none to show. */
export function readBudgets(reply: unknown): Budget[] | undefined {
  const { budgets = reply } = Object(reply) as { budgets?: unknown };
  if (containsScript(reply)) return undefined;
  const categories = listOf(budgets).filter(isPlainMap).map(readFields);
  const known = categories.filter(({ budgetKey }) => budgetKey != null);
  return known.length > 0 ? (known as unknown as Budget[]) : undefined;
}

/** Some actions have it in the `params` of their own `params`, and hosts may pass on both forms. */
export function readRecommendation(params?: PlainMap | null): Recommendation | undefined {
  const fields = readFields(Object(params?.params ?? params));
  const { recommendedBudgetKey, percentage, trend } = fields;
  if (recommendedBudgetKey == null) return undefined;
  const recommendedBudgetAmount = Number(fields.recommendedBudgetAmount) || undefined;
  const figure = typeof percentage === "string" ? percentage.replace(/\s*%\s*$/, "") : percentage;
  return { recommendedBudgetKey, recommendedBudgetAmount, percentage: figure, trend };
}

/** Keys may be texts or numbers. */
export const hasKey = (budget: Budget, key: unknown) => String(budget.budgetKey) === String(key);

/** Sorts the categories for the screen, each group in the order of the server. */
export function groupBudgets<Shown extends Budget>(
  budgets: readonly Shown[],
  recommendation?: Recommendation,
) {
  const groups: Record<BudgetGroup, Shown[]> = { recommended: [], subscribed: [], available: [] };
  for (const budget of budgets) {
    const { budgetActivation, isBudgeted } = budget;
    const isRecommended = recommendation && hasKey(budget, recommendation.recommendedBudgetKey);
    if (budgetActivation === true && isBudgeted === true) groups.subscribed.push(budget);
    else if (budgetActivation === false || isBudgeted === false)
      groups[isRecommended ? "recommended" : "available"].push(budget);
  }
  return groups;
}

/** The request for a new budget. A recommended one also has the recommended amount. */
export const newBudget = (
  { budgetKey, budgetRecommendedAmount, budgetAvgMonthlySpending }: Budget,
  budgetAmount: number,
  recommendation?: Recommendation,
) => ({
  budgetActivation: true,
  budgetLevel: "Party",
  budgetCycle: "Monthly",
  budgetType: "categoryGroup",
  budgetKey,
  budgetNickName: "",
  budgetAmount,
  budgetRecommendedAmount: recommendation ? recommendation.recommendedBudgetAmount : budgetRecommendedAmount,
  budgetAvgMonthlySpending,
  budgetUserInput: "1",
  budgetInitiationMode: "budgetsSettings",
});

export const changedBudget = ({ budgetKey }: Budget, budgetAmount: number) => ({ budgetKey, budgetAmount });

export const stoppedBudget = ({ budgetKey }: Budget) => ({ budgetActivation: false, budgetKey });
