import { containsScript, logger, mapsOf, type PlainMap, readFlag } from "#core";
import { readAmount, readText } from "#processing";
import { readWrittenAmount, withPlainDigits } from "./written-amount";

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

const amounts = [
  "budgetAmount",
  "budgetRecommendedAmount",
  "budgetAvgMonthlySpending",
  "recommendedBudgetAmount",
];

/** The other fields that the screen shows. A server may send a text for each language. */
const writtenFields = ["budgetKey", "budgetKeyDisplayName", "recommendedBudgetKey", "trend", "percentage"];

/** A text with one amount in it, which is not negative. */
const writtenAmount = /^[^\d−-]*\d[\d.,٫٬'’\s]*\D*$/;

/** Some servers send amounts as texts: "1200.5", "$1,200.50" or "500 kr". */
function readServerAmount(value: unknown) {
  const text = withPlainDigits(String(value));
  const isWritten = Number.isNaN(Number(text)) && writtenAmount.test(text);
  return isWritten ? readWrittenAmount(text) : readAmount(value);
}

/** A record in the customer's language, without fields that can't be written: one would break the whole screen. */
function readFields(record: PlainMap) {
  const { budgetActivation, isBudgeted } = record;
  const fields: PlainMap = {
    ...record,
    budgetActivation: readFlag(budgetActivation),
    isBudgeted: readFlag(isBudgeted),
  };
  for (const name of [...writtenFields, ...amounts]) {
    fields[name] = readText(record[name]);
    if (typeof fields[name] === "object") delete fields[name];
  }
  for (const name of amounts) {
    const amount = readServerAmount(fields[name]);
    if (!Number.isNaN(amount)) fields[name] = amount;
  }
  return fields;
}

/** Reads the categories from a server's reply or a host's payload. Returns undefined if there are none to show. */
export function readBudgets(reply: unknown): Budget[] | undefined {
  const { budgets = reply } = Object(reply) as { budgets?: unknown };
  if (containsScript(reply)) return undefined;
  const categories = mapsOf(budgets).map(readFields);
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
  return { recommendedBudgetKey, recommendedBudgetAmount, percentage: Number(figure) || figure, trend };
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
    else
      logger.debug(
        `The budget '${budget.budgetKey}' isn't shown without both 'budgetActivation' and 'isBudgeted'`,
      );
  }
  return groups;
}

/** The type of the report and the request for a change. The amount 0 stops the budget. */
export function describeChange(budget: Budget, budgetAmount: number, recommendation?: Recommendation) {
  const { budgetKey } = budget;
  if (budgetAmount === 0)
    return { type: "BudgetCategoryDeActivation", settings: { budgetActivation: false, budgetKey } };
  if (budget.budgetActivation && budget.isBudgeted)
    return { type: "BudgetAmount", settings: { budgetKey, budgetAmount } };
  const isRecommended = recommendation && hasKey(budget, recommendation.recommendedBudgetKey);
  const settings = {
    budgetActivation: true,
    budgetLevel: "Party",
    budgetCycle: "Monthly",
    budgetType: "categoryGroup",
    budgetKey,
    budgetNickName: "",
    budgetAmount,
    budgetRecommendedAmount: isRecommended
      ? recommendation.recommendedBudgetAmount
      : budget.budgetRecommendedAmount,
    budgetAvgMonthlySpending: budget.budgetAvgMonthlySpending,
    budgetUserInput: "1",
    budgetInitiationMode: "budgetsSettings",
  };
  return { type: "BudgetCategoryActivation", settings };
}
