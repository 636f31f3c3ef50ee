import { getUrlParameter, isPlainMap, type PlainMap } from "#core";

/** Replies that a demo or test page may bring along, to be shown without a server. */
declare const testData:
  | { stories?: Record<string, unknown>; ratings?: PlainMap; ratingsResponse?: unknown }
  | undefined;
/** A story that a page may bring along: it is shown whatever the host asks for. */
declare const storyData: unknown;

/** How long such a reply takes, so that waiting looks as it does with a server. */
const replyTime = 500;

export const pageData = () => (typeof testData === "undefined" ? undefined : testData);

/** An element with this id answers to the name as well: cards take the ids of their buttons from the server. */
export const findStoryOfPage = () =>
  typeof storyData === "string" || (typeof storyData === "object" && isPlainMap(storyData))
    ? storyData
    : undefined;

/** The story that the page has for an insight, if its address asks for such stories. */
export const findCannedStory = (insightId = "") =>
  getUrlParameter("isPredefined") === "true" ? pageData()?.stories?.[insightId] : undefined;

export const replyLater = (reply: () => void) => window.setTimeout(reply, replyTime);
