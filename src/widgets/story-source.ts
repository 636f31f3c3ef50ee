import { type DataSource, isPlainMap, loadData, quorvane, type WidgetConfig } from "#core";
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

/** Loads the story that a start asks for: from the page, from the host, or else from the server. */
export function loadStory(config: WidgetConfig, signal: AbortSignal, onEnd: (story?: StoryPayload) => void) {
  const { insightId, widgetId } = config;
  const canned = findCannedStory(insightId);
  const ofPage = findStoryOfPage();
  const given = ofPage ? { ...config, payload: ofPage } : config;
  const source: DataSource<StoryPayload> = {
    request(onSuccess, onFailure) {
      if (canned) replyLater(() => onSuccess(canned));
      else quorvane.getInsightDetails({ widgetId, insightId }, onSuccess, onFailure);
    },
    read: (reply) => (isStory(reply) ? reply : undefined),
    name: `the story '${insightId}'`,
    list: "story.dialogs",
  };
  loadData(canned ? { ...config, payload: undefined } : given, source, signal, onEnd);
}
