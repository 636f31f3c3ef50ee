import { isPlainMap, isXssScriptDetected } from "#core";
import type { InsightRecord, InsightsResponse } from "../records";
import { isUnread } from "./filter-insights";

/** The insights of a reply or of a host's payload, as a list shows them. */
export interface ReadInsights {
  insights: InsightRecord[];
  numberOfUnreadInsights: number;
}

/** Takes the insights out of what a server or a host has sent. Nothing comes back where they can't be shown. */
export function readInsights(reply: unknown): ReadInsights | undefined {
  const { insights = reply, numberOfUnreadInsights } = Object(reply) as InsightsResponse;
  if (!Array.isArray(insights) || isXssScriptDetected(JSON.stringify(reply))) return undefined;
  const records = insights.filter(isPlainMap) as unknown as InsightRecord[];
  if (records.length === 0 && insights.length > 0) return undefined;
  return {
    insights: records,
    numberOfUnreadInsights: numberOfUnreadInsights ?? records.filter(isUnread).length,
  };
}
