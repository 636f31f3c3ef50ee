import type { Page } from "playwright";

/** The server's reply for a story whose dialogs share their texts. */
export const storyReply = (
  dialogs: { id: string; [field: string]: unknown }[],
  texts: Record<string, string>,
) => ({
  text: {
    title: { en: { txt: "Your month" } },
    ...Object.fromEntries(dialogs.map(({ id }) => [id, { en: texts }])),
  },
  story: { storyId: "short", dialogs },
  expressions: {},
  facts: {},
});

/** The reply for a story with one sentence. */
export const storyOf = (sentence: string) =>
  storyReply([{ id: "only", blocks: [{ type: "txt", txt: "sentence" }] }], { sentence });

export const start = { widgetType: "story-widget", insightId: "groceries", instanceId: "groceries-may" };

/** The number of filled stars. */
export const readRating = (page: Page) =>
  page.locator(".quorv-rating-input").evaluateAll((stars) => {
    return stars.findIndex((star) => (star as HTMLInputElement).checked) + 1;
  });

export const tapStar = (page: Page, number: number) =>
  page
    .locator(".quorv-rating-input + label")
    .nth(number - 1)
    .click();
