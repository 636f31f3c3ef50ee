import type { Page } from "playwright";

/** A story of one sentence. */
export const tell = (sentence: string) => ({
  text: { title: { en: { txt: "Your month" } }, only: { en: { sentence } } },
  story: { storyId: "short", dialogs: [{ id: "only", blocks: [{ type: "txt", txt: "sentence" }] }] },
  expressions: {},
  facts: {},
});

export const start = { widgetType: "story-widget", insightId: "groceries", instanceId: "groceries-may" };

/** The number of full stars; the radio button of the last one is chosen. */
export const readRating = (page: Page) =>
  page.locator(".quorv-rating-input").evaluateAll((stars) => {
    return stars.findIndex((star) => (star as HTMLInputElement).checked) + 1;
  });

export const tapStar = (page: Page, number: number) =>
  page
    .locator(".quorv-rating-input + label")
    .nth(number - 1)
    .click();
