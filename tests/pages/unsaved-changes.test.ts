/*
 * Drives the widgets in a phone-sized page and checks that a change which the customer entered
 * doesn't get lost silently. In the imitated Android app the tests give each answer themselves, so
 * they decide on which screen a refusal, an answer of null, arrives, and the alert has to outlive
 * the screen that sent the change. On the web page they use the browser's Back and reload to leave
 * an editor that still holds text. The last test follows Back out of a story to the event that it
 * reports.
 */
import type { Page } from "playwright";
import { expect, test } from "vitest";
import { SampleServer } from "../../tools/sample-server.js";
import { openInAndroid } from "./android-app";
import { builds, phone, recordRequests, useHost, webPage } from "./host";
import { start, storyOf, tapStar } from "./story-page";

const host = useHost();

/**
 * The text filter leaves out other alerts, such as the one about feedback. The locator searches
 * anew at each use, so it also fits the screens that come later.
 */
const findNotice = (page: Page) => page.getByRole("alert").filter({ hasText: "Your change wasn't saved" });

const inbox = { payload: { insights: [{ id: 1, text: "A calm month" }] } };
const budgets = {
  widgetType: "manage-budgets",
  payload: new SampleServer().answer({ type: "getBudgetsCategories" }, "anna"),
};
const story = { ...start, payload: storyOf("A calm month") };

/** Enters a tag for the first payment of a story, without saving it. */
async function typeTag(page: Page) {
  // Playwright refuses to tap when several elements match, and a story may list several payments,
  // hence the first one.
  await page.getByRole("button", { name: "show more options" }).first().tap();
  const tag = page.getByRole("dialog").getByRole("textbox").first();
  await tag.fill("Birthday");
  return tag;
}

test.each(builds)(
  "an alert about a refused change is on every screen of the %s build until it is closed",
  async (build) => {
    const page = await host.newPage(phone);
    const app = await openInAndroid(page, build);
    await app.start(budgets);
    await page.locator(".quorv-budget-amount").first().fill("300");
    await page.keyboard.press("Enter");
    await app.start(inbox);
    // The refusal comes when the inbox has already replaced the budgets, so the alert has to
    // appear on a screen that didn't send the change.
    await app.answer("setBudgetSettings", null);
    // Each round looks for the alert before it starts the next screen: on the inbox, on the inbox
    // started again, then on the budgets. The story comes last, and there the tap on Close finds
    // the alert.
    for (const next of [inbox, budgets, story]) {
      await findNotice(page).waitFor();
      await app.start(next);
    }
    await findNotice(page).getByRole("button", { name: "Close" }).tap();
    await findNotice(page).waitFor({ state: "detached" });
    await app.start(inbox);
    expect(await findNotice(page).count()).toBe(0);
  },
);

test("an alert about refused changes goes when the customer has made all of them again", async () => {
  const page = await host.newPage(phone);
  const app = await openInAndroid(page);
  await app.start(inbox);
  // Object(window) is the same window without its type, which lets the test reach a global that
  // TypeScript doesn't know.
  const cancel = (subscription: string) =>
    page.evaluate((name) => Object(window).quorvane.callQuorvaneAPI("cancel", { name }), subscription);
  for (const subscription of ["films", "paper"]) {
    await cancel(subscription);
    await app.answer("cancel", null);
    await findNotice(page).waitFor();
  }
  // Nobody answers the repeated calls, so making a change again is enough to settle it. After
  // "paper" the refusal of "films" is still open and the one alert stays; after "films" nothing is
  // left and it goes.
  await cancel("paper");
  expect(await findNotice(page).count()).toBe(1);
  await cancel("films");
  expect(await findNotice(page).count()).toBe(0);
});

test("after closing the story, the customer sees on the next screen that a tag was refused, and other customers don't", async () => {
  const page = await host.newPage(phone);
  const app = await openInAndroid(page, "second");
  const insight = { type: "getInsightDetails", insightId: "two-purchases" };
  const payload = new SampleServer().answer(insight, "anna");
  await app.start({ ...start, enableTransactionModal: true, payload });
  await typeTag(page);
  await page.getByRole("button", { name: "Update" }).tap();
  await page.getByRole("button", { name: "back" }).tap();
  // Removes all that the story has drawn, so the alert can't depend on its elements when the
  // refusal arrives.
  await page.evaluate("document.body.replaceChildren()");
  await app.answer("updateUserDataAssets", null);
  await app.start(inbox);
  await findNotice(page).waitFor();
  // The alert belongs to the customer whose change was refused, so a start for another user must
  // not show it.
  await app.start({ ...inbox, userId: "ben" });
  expect(await findNotice(page).count()).toBe(0);
});

test("after closing the story, the customer sees on the next screen that a text was refused", async () => {
  const page = await host.newPage(phone);
  const app = await openInAndroid(page);
  await app.start(story);
  await app.answer("getInsightRating", { rating: 0 });
  await tapStar(page, 5);
  await page.getByRole("textbox").fill("Clear and short");
  await page.getByRole("button", { name: "Submit" }).tap();
  await app.start(inbox);
  await app.answer("updateInsightFeedback", null);
  await page.getByRole("alert").getByText("Your feedback wasn't sent").waitFor();
});

/** Opens a story on the web page, and enters a tag for a transaction. */
async function typeTagOnWeb() {
  const page = await host.newPage(phone);
  await page.goto(webPage("second", { userId: "tags" }));
  await page.evaluate("quorvane.config.enableTransactionModal = true");
  await page.getByText("Take a look").first().tap();
  return { page, tag: await typeTag(page) };
}

test("Back asks before it discards an entered tag, and closes an editor without changes", async () => {
  const { page, tag } = await typeTagOnWeb();
  // Here the browser's Back leads to the question and leaves the story and its editor open.
  await page.goBack();
  await page.getByText("Leave without saving?").waitFor();
  await page.getByRole("button", { name: "Stay" }).tap();
  expect(await tag.inputValue()).toBe("Birthday");
  // The tag was empty at first, so emptying it undoes the change. The next Back then closes the
  // editor without a question, and the one after it closes the story.
  await tag.fill("");
  await page.goBack();
  await page.getByRole("dialog").waitFor({ state: "detached" });
  await page.goBack();
  await page.getByRole("tab", { selected: true }).waitFor();
});

test("a double tap on Close asks too, and does not answer", async () => {
  const { page, tag } = await typeTagOnWeb();
  // The second click may land where the question has just opened. It must not count as an answer,
  // so "Stay" still has to be there.
  await page.getByRole("button", { name: "Close" }).dblclick();
  await page.getByRole("button", { name: "Stay" }).tap();
  expect(await tag.inputValue()).toBe("Birthday");
});

test("leaving the page asks before an entered tag is discarded", async () => {
  const { page, tag } = await typeTagOnWeb();
  // The wait begins before the reload and is awaited after it, or the event could be missed.
  const question = page.waitForEvent("dialog");
  // The timer lets evaluate return before the reload starts, since the browser's dialog would hold
  // the page up.
  await page.evaluate("void setTimeout(() => location.reload())");
  // Dismissing the browser's dialog cancels the reload. The page stays, and shows its own
  // question.
  await (await question).dismiss();
  await page.getByRole("button", { name: "Stay" }).tap();
  expect(await tag.inputValue()).toBe("Birthday");
});

test.each(builds)("Back reports a closed story of the %s build that has no close button", async (build) => {
  const page = await host.newPage(phone);
  const requests = recordRequests(page);
  await page.goto(webPage(build, { userId: `${build}, no button` }));
  await page.evaluate("quorvane.setProjectConfiguration({ showBackButton: false })");
  await page.getByText("You spent more on groceries").tap();
  await page.getByText("By the 18th you usually spend").waitFor();
  await page.goBack();
  await page.getByRole("tab", { selected: true }).waitFor();
  // Requests without events add nothing to the list. The comparison demands a list of the same
  // length, so a second event of whatever type would fail the test too.
  const reports = requests.flatMap(({ eventsInfoList = [] }) => eventsInfoList as object[]);
  expect(reports).toMatchObject([{ type: "ExitInsight" }]);
});
