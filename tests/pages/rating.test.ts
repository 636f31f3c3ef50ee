/*
 * Checks the stars and the text box below a story: where they appear, what they send, and what
 * happens when the server refuses. Most tests play the app around the page: they start a story,
 * answer its requests by type, and read back what it has sent. A reply of `null` stands for a
 * failure. The rating is shown before its reply arrives, so the order of taps and answers is part
 * of what is tested. One test uses the web page and its server instead, to see that a rating is
 * kept.
 */
import type { Locator } from "playwright";
import { expect, test } from "vitest";
import { SampleServer } from "../../tools/sample-server.js";
import { openInAndroid, openSample } from "./android-app";
import { phone, useHost, webPage } from "./host";
import { readRating, start, storyOf, storyReply, tapStar } from "./story-page";

const host = useHost();

/** Opens a story whose insight has this rating, or none. */
async function openStory(rating = 0) {
  const page = await host.newPage();
  const app = await openInAndroid(page);
  await app.start(start);
  await app.answer("getInsightDetails", storyOf("A calm month"));
  await app.answer("getInsightRating", { rating });
  return { page, app };
}

test("the rating is at the bottom, also when a choice has made the story longer", async () => {
  const page = await host.newPage();
  const app = await openInAndroid(page);
  await app.start(start);
  const options = [{ id: 1, txt: "more" }];
  const blocks = [{ type: "buttons", var: "choice", options }];
  // The second dialog opens when option 1 is chosen, and its forty lines push the rating down.
  const dialogs = [
    { id: "ask", blocks, next: { target: "long", cond: "choice.id == 1" } },
    { id: "long", blocks: Array(40).fill({ type: "txt", txt: "line" }) },
  ];
  await app.answer("getInsightDetails", storyReply(dialogs, { more: "Tell me more", line: "One more line" }));
  const edgesOf = async (element: Locator) => {
    const { y = 0, height = 0 } = (await element.boundingBox()) ?? {};
    return { top: y, bottom: y + height };
  };
  const rating = page.locator(".quorv-ratings-wrapper");
  // The story is slightly higher than the screen, so that it scrolls.
  expect((await edgesOf(rating)).bottom).toBeCloseTo(Number(page.viewportSize()?.height), -1);

  await page.getByRole("button", { name: "Tell me more" }).click();
  const lastLine = await edgesOf(page.getByText("One more line").last());
  expect((await edgesOf(rating)).top).toBeGreaterThan(lastLine.bottom);
});

test("a quiz is rated once, on its result page", async () => {
  const page = await host.newPage();
  const app = await openInAndroid(page);
  await app.start(start);
  const blocks = [{ type: "txt", txt: "text" }];
  const dialogs = [
    { id: "quiz", blocks, triviaDialog: true, next: { target: "result" } },
    { id: "result", blocks, class: "quorv-result-page-frame" },
  ];
  await app.answer("getInsightDetails", storyReply(dialogs, { text: "All right" }));
  // The first count covers the whole story and the second the result page, so together they rule
  // out a rating on the quiz page.
  expect(await page.locator(".quorv-ratings-wrapper").count()).toBe(1);
  expect(await page.locator(".quorv-result-page-frame .quorv-ratings-wrapper").count()).toBe(1);
});

test("a tap can change the rating while the text box is still empty", async () => {
  const page = await host.newPage(phone);
  const app = await openInAndroid(page);
  await app.start(start);
  await app.answer("getInsightDetails", storyOf("A calm month"));
  await app.answer("getInsightRating", { rating: 0 });
  // The second star is tapped while the request for the first is still unanswered. Both must be
  // sent, in this order.
  for (const star of [4, 2])
    await page
      .locator(`.quorv-rating-input + label`)
      .nth(star - 1)
      .tap();
  expect(await readRating(page)).toBe(2);
  const question = "What didn't you like about this Insight? double tap to edit";
  expect(await page.getByRole("textbox", { name: question }).count()).toBe(1);
  // Pinned blocks would cover the text.
  expect(await page.evaluate('quorvane.getProjectConfigValue("enableCollapse")')).toBe(false);
  expect(await app.requests("updateInsightRating")).toMatchObject([
    { data: { rating: 4 } },
    { data: { rating: 2 } },
  ]);
});

test("after a rating, the next tap on the story reaches its button", async () => {
  const page = await host.newPage(phone);
  const app = await openSample(page, "primary", "salary");
  await app.answer("getInsightRating", { rating: 0 });
  await tapStar(page, 4);
  await page.locator(".pstory-frame").evaluate((story) => story.scrollTo(0, story.scrollHeight));
  // There is a single tap and no second try, so the test fails if the open text box uses it up,
  // for instance to lose its focus.
  await page.getByText("$50 more").tap();
  await page.locator(".pstory-button.quorv-selected").waitFor();
});

test("a rating that the server refuses is undone, and can be given again", async () => {
  const { page, app } = await openStory(2);
  await tapStar(page, 5);
  // The new rating shows before the server has replied. The refusal then brings back 2, the rating
  // from before the tap, and not 0.
  expect(await readRating(page)).toBe(5);
  await app.answer("updateInsightRating", null);
  expect(await readRating(page)).toBe(2);
  await page.getByText("Something is wrong").waitFor();
  expect(await page.getByRole("textbox").isVisible()).toBe(false);
  // Blocks may be pinned again once the text box is gone.
  await expect.poll(() => page.evaluate('quorvane.getProjectConfigValue("enableCollapse")')).toBe(true);

  await tapStar(page, 5);
  const thanks = page.getByText("Thank you for the feedback!");
  // The text is typed without a click on the box, so the rating must have moved the focus there.
  await page.keyboard.type("Too long");
  // The thanks appear before the reply. A failure takes them away again and success leaves them.
  // The second round types nothing, so it sends the same text only if the failure has put it back.
  for (const reply of [null, {}]) {
    await page.getByRole("button", { name: "Submit" }).click();
    await thanks.waitFor();
    await app.answer("updateInsightFeedback", reply);
    expect(await thanks.isVisible()).toBe(reply !== null);
  }
  expect(await app.requests("updateInsightFeedback")).toMatchObject([
    { data: { feedback: "Too long" } },
    { data: { feedback: "Too long" } },
  ]);
});

test("a text that could not be sent is restored in the box that another star has opened meanwhile", async () => {
  const { page, app } = await openStory();
  const text = page.getByRole("textbox");
  await tapStar(page, 4);
  await page.keyboard.type("Too long");
  await page.getByRole("button", { name: "Submit" }).click();
  await tapStar(page, 2);
  expect(await text.inputValue()).toBe("");
  await page.keyboard.type("And dull");
  await app.answer("updateInsightFeedback", null);
  // The text that failed comes first and the newer one follows on its own line, so neither is
  // lost.
  expect(await text.inputValue()).toBe("Too long\nAnd dull");
  await page.getByText("Something is wrong").waitFor();
});

test("after a text was left half-written, the next story pins its blocks again", async () => {
  // The low screen makes the story scroll far enough for its blocks to be pinned.
  const page = await host.newPage({ ...phone, viewport: { width: 360, height: 500 } });
  const app = await openSample(page, "primary", "accounts");
  await app.answer("getInsightRating", { rating: 0 });
  await tapStar(page, 2);
  await page.keyboard.type("So");
  const details = { ...start, insightId: "accounts", lang: "en" };
  // The next story starts in the same page, without loading it again, so a setting that the open
  // text box has changed would carry over.
  await app.start(details);
  // The same details start the story and ask the sample server, so the reply belongs to the
  // insight that the page has requested.
  const reply = new SampleServer().answer({ ...details, type: "getInsightDetails" }, "anna");
  await app.answer("getInsightDetails", reply);
  await page.locator(".pstory-frame").evaluate((story) => story.scrollTo(0, 300));
  await page.locator(".pstory-collapse-enabled.pstory-fixed").waitFor();
});

test("the keyboard moves from the story to the stars, and only Enter chooses one", async () => {
  const { page, app } = await openStory();
  await page.locator(".pstory-block-content").focus();
  // Four presses lead from the story text to the third star. Passing over the stars must send
  // nothing, which the empty list of requests confirms before Enter is pressed.
  for (let i = 0; i < 4; i++) await page.keyboard.press("ArrowRight");
  expect(await page.locator(":focus").getAttribute("aria-label")).toBe("rating level 3");
  expect(await app.requests("updateInsightRating")).toEqual([]);
  await page.keyboard.press("Enter");
  expect(await app.requests("updateInsightRating")).toMatchObject([{ data: { rating: 3 } }]);
  expect(await page.locator(":focus").getAttribute("placeholder")).toBe(
    "Tell us your opinion of this Insight",
  );
});

test("on the web a rating is still there when the page is loaded again", async () => {
  const page = await host.newPage();
  const open = async () => {
    await page.goto(webPage("primary", { userId: "rater" }));
    const tap = { eventType: "teaserClick", insightId: "groceries" };
    // The event is sent to the `quorvane` object directly, so the page has to finish its own start
    // first.
    await expect.poll(() => page.evaluate("quorvane.isInitialized")).toBe(true);
    await page.evaluate((event) => Object(window).quorvane.sendWidgetEvent(null, event), tap);
    // Being attached is enough here, as the inputs need not be visible themselves; other tests tap
    // their labels.
    await page.locator(".quorv-rating-input").first().waitFor({ state: "attached" });
  };
  await open();
  expect(await readRating(page)).toBe(0);
  // The response is awaited from before the tap, so that it cannot be missed. Loading the page
  // again any earlier could cancel the request and lose the rating.
  await Promise.all([page.waitForResponse("**/execute"), tapStar(page, 4)]);
  await open();
  expect(await readRating(page)).toBe(4);
});
