/*
 * Checks how replies about budgets become data for the screen: which entries are accepted, how
 * they are grouped, and how amounts in many notations are read as numbers. The last test follows a
 * recommended amount into the settings of a change. The helper budget makes an entry without a
 * budget, and each case overrides only what it needs.
 */
import { expect, test, vi } from "vitest";
import { logger } from "#core";
import {
  type Budget,
  describeChange,
  groupBudgets,
  readBudgets,
  readRecommendation,
} from "../../../src/budgets/budgets";

const budget = (budgetKey: string | number, more: Partial<Budget> = {}): Budget => ({
  budgetKey,
  budgetActivation: false,
  isBudgeted: false,
  ...more,
});
/**
 * Both flags are needed for the group with a budget: 'Cars' below has only the first and counts as
 * having none.
 */
const on = { budgetActivation: true, isBudgeted: true };

// The list may be wrapped in an object or stand alone, and entries that aren't objects are
// dropped. If no entry is left, the result is undefined instead of an empty list.
test.each([
  [{ budgets: [budget("Gifts")] }, 1],
  [[budget("Gifts"), null, "Cars"], 1],
  [{ budgets: [] }, undefined],
  [{ ok: true }, undefined],
  [{ budgets: [budget("Gifts", { budgetKeyDisplayName: "<script>steal()</script>" })] }, undefined],
])("for the reply %j the screen shows %s categories", (reply, count) => {
  expect(readBudgets(reply)?.length).toBe(count);
});

test("categories are grouped by whether they have a budget, and the recommended one has its own group", () => {
  const budgets = [
    budget("Gifts"),
    budget(12),
    budget("Dining", on),
    budget("Cars", { budgetActivation: true }),
    budget("Pets", { budgetActivation: true, isBudgeted: undefined }),
  ];
  const keysFor = (recommendedBudgetKey?: unknown) => {
    const groups = groupBudgets(budgets, readRecommendation({ recommendedBudgetKey }));
    return Object.values(groups).map((group) => group.map(({ budgetKey }) => budgetKey));
  };
  const log = vi.spyOn(logger, "debug");
  expect(keysFor()).toEqual([[], ["Dining"], ["Gifts", 12, "Cars"]]);
  // Read before the next grouping, so that exactly one message is expected for 'Pets', whose
  // isBudgeted is undefined.
  expect(log.mock.calls).toEqual([[expect.stringContaining("'Pets' isn't shown")]]);
  // The text "12" also finds the numeric key 12, and that category leaves its former group.
  expect(keysFor("12")).toEqual([[12], ["Dining"], ["Gifts", "Cars"]]);
  // A recommendation doesn't move a category that already has a budget.
  expect(keysFor("Dining")).toEqual([[], ["Dining"], ["Gifts", 12, "Cars"]]);
});

// A dot before three digits separates thousands in "€1.200", but is a decimal point in "1200.125",
// where four digits stand before it.
test.each([
  ["1,200", 1200],
  ["$1,200", 1200],
  ["500 kr", 500],
  ["1 234,50 kr", 1234.5],
  ["CHF 1'234.50", 1234.5],
  ["₹1,00,000", 100_000],
  ["¥1200", 1200],
  ["500 د.إ", 500],
  ["R$ 1.200,00", 1200],
  ["€1.200", 1200],
  ["1200.125", 1200.125],
  ["none", undefined],
])("the recommended amount '%s' is read as %s", (recommendedBudgetAmount, expected) => {
  const read = readRecommendation({ recommendedBudgetKey: "Gifts", recommendedBudgetAmount });
  expect(read?.recommendedBudgetAmount).toBe(expected);
});

test("the request for a new budget contains the recommendation, also that of a story", () => {
  const gifts = budget("Gifts", { budgetRecommendedAmount: 70, budgetAvgMonthlySpending: 63.33 });
  const recommendation = readRecommendation({
    recommendedBudgetKey: "Gifts",
    recommendedBudgetAmount: "80.5",
  });
  const { settings } = describeChange(gifts, 75);
  expect(settings).toMatchObject({ budgetAmount: 75, budgetRecommendedAmount: 70 });
  // The amount passed with the recommendation, 80.5, wins over the 70 of the budget itself.
  expect(describeChange(gifts, 75, recommendation).settings).toMatchObject({ budgetRecommendedAmount: 80.5 });
});
