import { DataLoader, isPlainMap, listOf, quorvane, type WidgetConfig } from "#core";
import type { StoryConfig } from "#story";
import { findStoryOfPage, findTestStory, replyLater } from "./page-data";

/** The story of an insight, as it comes from the server, the host or the page. */
export interface StoryPayload {
  story: NonNullable<StoryConfig["flowDef"]>;
  text?: StoryConfig["texts"];
  expressions?: StoryConfig["expressions"];
  facts?: StoryConfig["data"];
}

function isStory(payload: unknown): payload is StoryPayload {
  return isPlainMap(payload) && isPlainMap(payload.story) && listOf(payload.story.dialogs).some(isPlainMap);
}

/** Loads the story of a start: from the page, from the host, or else from the server. */
export function storyLoader(config: WidgetConfig) {
  const { insightId, widgetId } = config;
  const testStory = findTestStory(insightId);
  const payload = testStory ? undefined : (findStoryOfPage() ?? config.payload);
  return new DataLoader<StoryPayload>(
    { ...config, payload },
    {
      request(onSuccess, onFailure) {
        if (testStory) replyLater(() => onSuccess(testStory));
        else quorvane.getInsightDetails({ widgetId, insightId }, onSuccess, onFailure);
      },
      read: (reply) => (isStory(reply) ? reply : undefined),
      name: `the story '${insightId}'`,
      list: "story.dialogs",
    },
  );
}
