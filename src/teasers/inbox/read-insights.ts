import { holdsScript, isPlainMap, logger, type PlainMap } from "#core";
import type { InsightRecord, TeaserAction, TeaserBlock } from "../records";
import { isUnread } from "./filter-insights";

/** The insights of a reply or of a host's payload, as a list shows them. */
export interface ReadInsights {
  insights: InsightRecord[];
  numberOfUnreadInsights: number;
}

const mapsIn = <T>(list: unknown) => (Array.isArray(list) ? (list.filter(isPlainMap) as T[]) : undefined);

/** An insight without what is no block or action, or nothing where it can't be shown. */
function readRecord(record: unknown): InsightRecord[] {
  if (!isPlainMap(record)) return [];
  if (holdsScript(record)) {
    logger.error(`The insight '${record.id}' carries a script and is left out`);
    return [];
  }
  const teaserBlocks = mapsIn<TeaserBlock>(record.teaserBlocks);
  return [
    { ...(record as unknown as InsightRecord), teaserBlocks, actions: mapsIn<TeaserAction>(record.actions) },
  ];
}

/**
 * Takes the insights out of what a server or a host has sent. A reply without a list is one of a customer without
 * insights. Nothing comes back where there are insights, but none that can be shown.
 */
export function readInsights(reply: unknown): ReadInsights | undefined {
  if (typeof reply !== "object" || reply === null) return undefined;
  const { insights, numberOfUnreadInsights } = (
    Array.isArray(reply) ? { insights: reply } : reply
  ) as PlainMap;
  const given = insights ?? [];
  if (!Array.isArray(given)) return undefined;
  const records = given.flatMap(readRecord);
  if (records.length === 0 && given.length > 0) return undefined;
  return {
    insights: records,
    numberOfUnreadInsights: Number(numberOfUnreadInsights ?? records.filter(isUnread).length),
  };
}
