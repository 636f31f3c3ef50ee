import { getUrlParameter, isPlainMap, type PlainMap } from "#core";

/** Replies that a demo or test page may define, to show widgets without a server. */
declare const testData:
  | { stories?: Record<string, unknown>; ratings?: PlainMap; ratingsResponse?: unknown }
  | undefined;
/** A story that the page may define. It is shown whatever the host asks for. */
declare const storyData: unknown;

/** Delay of such replies in milliseconds, so that loading looks as it does with a server. */
const replyDelay = 500;

export const pageData = () => (typeof testData === "undefined" ? undefined : testData);

/**
 * An element with the id "storyData" is also a global of this name, and cards take the ids of their buttons from the
 * server. So the type is checked.
 */
export const findStoryOfPage = () =>
  typeof storyData === "string" || (typeof storyData === "object" && isPlainMap(storyData))
    ? storyData
    : undefined;

/** The test story of the page for an insight, if the address of the page asks for test stories. */
export const findTestStory = (insightId = "") =>
  getUrlParameter("isPredefined") === "true" ? pageData()?.stories?.[insightId] : undefined;

export const replyLater = (reply: () => void) => window.setTimeout(reply, replyDelay);
