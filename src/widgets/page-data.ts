import { getUrlParameter, type PlainMap } from "#core";

/** Replies that a demo or test page may bring along, to be shown without a server. */
declare const testData:
  | { stories?: Record<string, unknown>; ratings?: PlainMap; ratingsResponse?: unknown }
  | undefined;
/** A story that a page may bring along: it is shown whatever the host asks for. */
declare const storyData: unknown;

/** How long such a reply takes, so that waiting looks as it does with a server. */
const replyTime = 500;

export const pageData = () => (typeof testData === "undefined" ? undefined : testData);

export const findStoryOfPage = () => (typeof storyData === "undefined" ? undefined : storyData);

/** The story that the page has for an insight, if its address asks for such stories. */
export const findCannedStory = (insightId = "") =>
  getUrlParameter("isPredefined") === "true" ? pageData()?.stories?.[insightId] : undefined;

export const replyLater = (reply: () => void) => window.setTimeout(reply, replyTime);
