/** The budgets of a customer with many categories. Every third category has a budget. */
const count = 60;

/** @type {import("./page.js").PageCase} */
export const budgets = {
  name: `${count} budgets`,
  start: { widgetType: "manage-budgets", params: { recommendedBudgetKey: "category-1" } },
  request: "getBudgetsCategories",
  reply: {
    budgets: Array.from({ length: count }, (_, index) => ({
      budgetKey: `category-${index}`,
      budgetKeyDisplayName: `Category ${index}`,
      budgetActivation: index % 3 === 0,
      isBudgeted: index % 3 === 0,
      budgetAmount: index * 10,
      budgetAvgMonthlySpending: index * 10.25,
    })),
  },
  count: [".quorv-category-wrapper", count],
  most: { warm: 1.3 },
};
