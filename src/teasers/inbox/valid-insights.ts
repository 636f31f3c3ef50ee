import { containsScript, hasOwn, isPlainMap, listOf, logger, mapsOf, type PlainMap, readFlag } from "#core";
import { readAmount } from "#processing";
import type { InsightRecord, TeaserAction, TeaserBlock } from "../records";
import { isUnread } from "./filter-insights";

/** The valid insights of a reply or of a host's payload. */
export interface ValidInsights {
  insights: InsightRecord[];
  numberOfUnreadInsights: number;
}

/** The blocks of a card. Some servers send a single one without its list. */
const findValidBlocks = (blocks: unknown) =>
  Array.isArray(blocks) || hasOwn(blocks, "blockId") ? mapsOf<TeaserBlock>(blocks) : undefined;

/** An insight without its invalid blocks and actions, or an empty list if it can't be shown. */
function findValidRecord(record: unknown): InsightRecord[] {
  if (!isPlainMap(record)) return [];
  if (containsScript(record)) {
    logger.error(`The insight '${record.id}' contains a script and is left out`);
    return [];
  }
  return [
    {
      ...(record as unknown as InsightRecord),
      highlighted: readFlag(record.highlighted) as boolean,
      teaserBlocks: findValidBlocks(record.teaserBlocks),
      actions: mapsOf<TeaserAction>(record.actions),
    },
  ];
}

/**
 * Finds the insights in a server's reply or a host's payload. A reply without a list means that the customer has no
 * insights. Returns `undefined` if there are insights but none of them can be shown.
 */
export function findValidInsights(reply: unknown): ValidInsights | undefined {
  if (typeof reply !== "object" || reply === null) return undefined;
  const { insights, numberOfUnreadInsights } = (
    Array.isArray(reply) ? { insights: reply } : reply
  ) as PlainMap;
  const given = listOf(insights);
  const records = given.flatMap(findValidRecord);
  if (records.length === 0 && given.length > 0) return undefined;
  const unread = readAmount(numberOfUnreadInsights);
  return {
    insights: records,
    numberOfUnreadInsights: Number.isNaN(unread) ? records.filter(isUnread).length : unread,
  };
}
