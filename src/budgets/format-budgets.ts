/*
 * Turns the categories and the recommendation into the data from which the templates draw the
 * screen. `formatBudgets` writes the averages, lets `groupBudgets` split the categories, and then
 * adds the amounts that differ by group. Settings and texts are read anew in the call, so a redraw
 * picks up changed ones. `formatWholeAmount` also serves the widget, for the room in the field and
 * for a row that was just stopped.
 */
import { displayedText, readOwn, settings, texts } from "#core";
import { formatAmount, withoutDecimals } from "#processing";
import { type Budget, groupBudgets, type Recommendation } from "./budgets";

/**
 * A missing result becomes an empty text, so that callers can go on with a string.
 */
const formatBudgetAmount = (amount: number | undefined, format: string) =>
  formatAmount(amount, settings.read("currencySymbol"), format) ?? "";

/** Formats an amount for the input field: without decimals, also if other amounts have them. */
export function formatWholeAmount(amount: number) {
  // The widget takes the length of this text for the highest amount as the width of the field, so
  // a change here also changes how much can be typed.
  return displayedText(formatBudgetAmount(amount, withoutDecimals(settings.read("amountFormat"))));
}

/** Every text of the screen, under the name that its templates use. */
const readTexts = () => ({
  recommendedTitle: texts.getText("recommendedTitle"),
  yourBudgetsTitle: texts.getText("yourBudgetsTitle"),
  moreBudgetsTitle: texts.getText("moreBudgetsTitle"),
  monthlyAvg: texts.getText("monthlyAvg"),
  recommendedPlaceHolder: texts.getText("recommendedPlaceHolder"),
  aboutTxt: texts.getText("aboutTxt"),
  disclaimerTitle: texts.getText("disclaimerTitle"),
  disclaimerheader: texts.getText("disclaimerheader"),
  disclaimerText1: texts.getText("disclaimerText1"),
  disclaimerText2: texts.getText("disclaimerText2"),
  disclaimerButton: texts.getText("disclaimerButton"),
  addBudget: texts.getText("addBudget"),
  stopBudgetTitle: texts.getText("stopBudgetTitle"),
  stopBudgetText1: texts.getText("stopBudgetText1"),
  stopBudgetText2: texts.getText("stopBudgetText2"),
  stopBudgetbutton1: texts.getText("stopBudgetbutton1"),
  stopBudgetbutton2: texts.getText("stopBudgetbutton2"),
  validationText: texts.getText("inputAmountValidator1"),
});

const trends = {
  increase: "recommandedLabelIncrease",
  decrease: "recommandedLabelDecrease",
  major: "recommandedLabelMajor",
} as const;

function formatRecommendation({ trend, ...recommendation }: Recommendation) {
  // A trend that isn't in the table, or a missing one, has no text id. `trend` is then empty and
  // `reasonOf` leaves it out.
  const textId = readOwn(trends, String(trend));
  // The text replaces the raw trend, so `majorTrend` keeps what `reasonOf` could no longer tell
  // from it.
  return { ...recommendation, trend: textId && texts.getText(textId), majorTrend: trend === "major" };
}

/** The data of the screen's templates: the groups of categories with formatted amounts, and all texts. */
export function formatBudgets(budgets: readonly Budget[], recommendation?: Recommendation) {
  const format = settings.read("amountFormat");
  // These are copies: the widget goes on changing its own budgets, and the written texts don't get
  // into them.
  const written = budgets.map((budget) => ({
    ...budget,
    budgetAvgMonthlySpendingFormatted: formatBudgetAmount(budget.budgetAvgMonthlySpending, format),
  }));
  const { recommended, subscribed, available } = groupBudgets(written, recommendation);
  const recommendedAmount = recommendation?.recommendedBudgetAmount;
  const recommendedBudgetAmountFormatted = recommendedAmount ? formatWholeAmount(recommendedAmount) : "";
  // Spread after the budget, this replaces an amount that the server still sends: a category that
  // isn't active but has a `budgetAmount` of 300 is shown with 0.
  const none = { budgetAmount: 0, budgetAmountFormatted: formatWholeAmount(0) };
  return {
    texts: readTexts(),
    recommendedPayload: recommendation && formatRecommendation(recommendation),
    categories: {
      recommended: recommended.map((budget) => ({ ...budget, recommendedBudgetAmountFormatted })),
      subscribed: subscribed.map((budget) => ({
        ...budget,
        budgetAmountFormatted: formatWholeAmount(budget.budgetAmount ?? 0),
      })),
      available: available.map((budget) => ({ ...budget, ...none })),
    },
  };
}

/**
 * Derived from the result, so that a text or field renamed above fails to compile where the
 * templates use it.
 */
export type FormattedBudgets = ReturnType<typeof formatBudgets>;
