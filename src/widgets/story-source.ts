import { isPlainMap, quorvane, readPayload, type StartConfig } from "#core";
import type { StoryConfig } from "#story";
import { findCannedStory, findStoryOfPage, replyLater } from "./page-data";

/** The story of one insight, as a server, a host or a page gives it. */
export interface StoryPayload {
  story: NonNullable<StoryConfig["flowDef"]>;
  text?: StoryConfig["texts"];
  expressions?: StoryConfig["expressions"];
  facts?: StoryConfig["data"];
}

function isStory(payload: unknown): payload is StoryPayload {
  const dialogs = isPlainMap(payload) && isPlainMap(payload.story) && payload.story.dialogs;
  return Array.isArray(dialogs) && dialogs.length > 0;
}

/**
 * Gets the story that a start asks for: from the page, from the host, or else from the server. What cannot be opened is
 * no story, however well it arrived.
 */
export function fetchStory(config: StartConfig, onEnd: (story?: StoryPayload) => void) {
  const { insightId, payload, isPayloadEncoded, widgetId } = config;
  const take = (reply: unknown) => onEnd(isStory(reply) ? reply : undefined);
  const canned = findCannedStory(insightId);
  const given = findStoryOfPage() ?? payload;
  if (canned) replyLater(() => take(canned));
  else if (given) {
    const story = readPayload({ payload: given, isPayloadEncoded });
    // It would fail again, so the customer's next try asks the server.
    if (!isStory(story)) delete config.payload;
    take(story);
  } else quorvane.getInsightDetails({ widgetId, insightId }, take, () => onEnd());
}
