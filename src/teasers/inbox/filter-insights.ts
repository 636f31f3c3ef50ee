import type { InsightRecord } from "../records";

export const isUnread = ({ status }: InsightRecord) => status === "unread" || status === "new";

const rules = new Map([
  ["flagged", ({ highlighted }: InsightRecord) => highlighted === true],
  ["unread", isUnread],
]);

/** The insights that a tab of an inbox shows. A tab without a rule shows all of them. */
export function filterInsights(insights: InsightRecord[], tab: string) {
  const rule = rules.get(tab);
  return rule ? insights.filter(rule) : insights;
}
