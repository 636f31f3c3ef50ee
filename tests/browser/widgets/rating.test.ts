/*
 * Starts one story widget in the browser with prepared replies, taps its fourth star and checks
 * that typed text lands in the feedback field without another click.
 */
import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { find } from "../read-page";
import { answer, requests, start } from "../teasers/show-list";

test("after a tap on a star, the customer can write at once", async () => {
  start({ widgetType: "story-widget", insightId: "calm" });
  const blocks = [{ type: "txt", txt: "sentence" }];
  answer({
    text: { only: { en: { sentence: "A calm month" } } },
    story: { storyId: "calm", dialogs: [{ id: "only", blocks }] },
    expressions: {},
    facts: {},
  });
  // The rating request is looked up by its name, so its place among the requests isn't fixed here.
  answer({ rating: 0 }, requests().indexOf("getInsightRating"));
  await userEvent.click(find(".quorv-rating-input:nth-of-type(4) + label"));
  await userEvent.keyboard("Good");
  expect(find<HTMLTextAreaElement>(".quorv-feedback-text").value).toBe("Good");
  expect(find<HTMLInputElement>(".quorv-rating-input:nth-of-type(4)").checked).toBe(true);
});
