/*
 * Checks what a customer sees when replies are late, lost or never come. Requests are left open by
 * a fake app or by a route that does not answer, and the wait is shortened with `limitWait` or
 * passed with a fake clock. After the limit the page must offer to try again. Other tests imitate
 * a page that the browser restores, or a device that wakes from sleep, and check that loading goes
 * on without sending a rating twice.
 */
import type { Page, Request } from "playwright";
import { expect, test } from "vitest";
import { openInAndroid } from "./android-app";
import { builds, findCard, useHost, webPage } from "./host";
import { start, storyOf, storyReply, tapStar } from "./story-page";

const host = useHost();

const channels = ["android", "ios", "RN", "RJS", "Angular", "web"];
const widgets = [
  "teaser-widget",
  "teaser-widget-carousel",
  "inbox-story-widget",
  "story-widget",
  "manage-budgets",
];

const retry = (page: Page) => page.getByRole("button", { name: "Try Again" });

/**
 * This changes the setting of a page that is already open, so `quorvane` must have been loaded
 * before.
 */
const limitWait = (page: Page, replyTimeout: number) =>
  page.evaluate((limit) => {
    Object(window).quorvane.setProjectConfiguration({ replyTimeout: limit });
  }, replyTimeout);

/** Adds an app for each channel that never replies. */
function addSilentApps() {
  const ignore = () => {};
  Object.assign(window, {
    QuorvaneAndroid: new Proxy({}, { get: () => ignore }),
    webkit: { messageHandlers: { quorvaneApple: { postMessage: ignore } } },
    ReactNativeWebView: { postMessage: ignore },
    QuorvWidget: { widgetEventHandler: ignore },
  });
}

test.each(builds)("every widget of the %s build offers to try again if no reply comes", async (build) => {
  const page = await host.newPage();
  // The clock is installed before the page loads, so that the page's timers run on it.
  await page.clock.install();
  await page.addInitScript(addSilentApps);
  // A handler that neither answers nor continues leaves the request open without an error, which
  // is what a silent server looks like.
  await page.route("**/quorvane/execute", () => {});
  await page.goto(`/${build}/index.html?pserverUrl=/quorvane/execute&isPredefined=false`);
  await limitWait(page, 20);
  for (const deviceType of channels) {
    for (const widgetType of widgets) {
      const config = { deviceType, widgetType, insightId: "groceries", userId: "anna" };
      await page.evaluate((given) => Object(window).quorvane.startWidget(given), config);
      // The clock moves by exactly the limit, so the button must not need a second timeout.
      await page.clock.runFor(20);
      await retry(page).waitFor();
      // The page is emptied after each round. Otherwise the button of one widget could pass for
      // that of the next.
      await page.evaluate("document.body.replaceChildren()");
    }
  }
});

test("a start whose first request gets no reply offers to try again after one timeout", async () => {
  const page = await host.newPage();
  const app = await openInAndroid(page);
  await limitWait(page, 50);
  await app.start({ ...start, callInitQuorvane: true });
  await retry(page).waitFor();
  // The start gave up at its first request, so the story itself has not been requested yet.
  expect(await app.requests("getInsightDetails")).toEqual([]);
  // The limit is raised before the second try, so that it cannot run out while the test is still
  // answering.
  await limitWait(page, 60_000);
  await retry(page).click();
  await app.answer("getInsightDetails", storyOf("A calm month"));
  await page.getByText("A calm month").waitFor();
});

test("the payments that a story requests can be requested again", async () => {
  const page = await host.newPage();
  const app = await openInAndroid(page);
  await limitWait(page, 50);
  const blocks = [{ type: "tranList", src: "query", queryName: "latest", queryParams: [] }];
  // The story comes with the start, so the payments are what remains to be requested. The second
  // request in the list below is the one from the retry.
  await app.start({ ...start, payload: storyReply([{ id: "only", blocks }], {}) });
  await retry(page).click();
  expect(await app.requests("getStoryQueryData")).toHaveLength(2);
});

test("a reply that comes after the customer has tried again is ignored", async () => {
  const page = await host.newPage();
  const app = await openInAndroid(page);
  await limitWait(page, 50);
  await app.start(start);
  await retry(page).waitFor();
  await limitWait(page, 60_000);
  await retry(page).click();
  // The number selects the request to answer: 0 is the one that was given up and 1 the one from
  // the retry. The loading sign must survive the first reply.
  await app.answer("getInsightDetails", storyOf("Too late"), 0);
  expect(await page.locator(".quorv-loading").count()).toBe(1);
  await app.answer("getInsightDetails", storyOf("In time"), 1);
  await page.getByText("In time").waitFor();
});

test("a web site that gets no insights within a minute offers to try again", async () => {
  const page = await host.newPage();
  await page.clock.install();
  await page.route("**/quorvane/execute", () => {});
  await page.goto(webPage("primary"));
  // The text shows that the request is under way. Moving the clock earlier could use up time
  // before the wait begins.
  await page.getByText("Generating insights").waitFor();
  // After 40 seconds there must be no button yet, and the further 20 complete the minute.
  await page.clock.runFor(40_000);
  expect(await retry(page).count()).toBe(0);
  await page.clock.runFor(20_000);
  await retry(page).waitFor();
});

test("who leaves while something loads and comes back gets it at once, and sends no rating twice", async () => {
  const page = await host.newPage();
  const sent: string[] = [];
  // Safari keeps the page, but the replies for it are lost.
  await page.route("**/quorvane/execute", (route) => {
    const { type } = route.request().postDataJSON();
    sent.push(type);
    // The first request of a type is also the last entry so far, and is left open. A repeated one
    // is found at an earlier position and goes on to the server. With "generateInsights" sent
    // twice, the positions compare as 0 < 0 and then 0 < 1.
    if (sent.indexOf(type) < sent.length - 1) return route.continue();
  });
  const comeBackFrom = async (type: string) => {
    await expect.poll(() => sent).toContain(type);
    // A `pageshow` event with `persisted` set is what a browser sends when it restores a page from
    // its cache.
    await page.evaluate(() => dispatchEvent(new PageTransitionEvent("pageshow", { persisted: true })));
  };
  await page.goto(webPage("primary"));
  await comeBackFrom("generateInsights");
  await comeBackFrom("getInboxInsights");
  await page.getByText("One question about saving").click();
  await comeBackFrom("getInsightDetails");
  await comeBackFrom("getInsightRating");
  await tapStar(page, 4);
  await comeBackFrom("updateInsightRating");
  await page.locator(".pstory-title-close").click();
  await page.getByText("One question about saving").waitFor();
  // Requests that load something are repeated on return, but a rating may have reached the server
  // although its reply was lost.
  expect(sent.filter((type) => type === "updateInsightRating")).toHaveLength(1);
});

test("an answer stays given if its reply is lost because the customer leaves and comes back", async () => {
  const page = await host.newPage();
  await page.clock.install();
  // Requests without a body have no data to read, hence the optional access.
  const isAnswer = (request: Request) => request.postDataJSON()?.type === "updateInsightFeedback";
  await page.route("**/quorvane/execute", (route) =>
    isAnswer(route.request()) ? undefined : route.continue(),
  );
  await page.goto(webPage("primary"));
  const request = page.waitForRequest(isAnswer);
  await findCard(page, "payment-question").getByText("Eating out", { exact: true }).click();
  await request;
  await page.evaluate(() => dispatchEvent(new PageTransitionEvent("pageshow", { persisted: true })));
  // A full minute passes, so a timeout for the lost reply would have shown its message by now.
  await page.clock.runFor(60_000);
  expect(await page.getByText("Your change wasn't saved").count()).toBe(0);
});

test.each(["before", "after"])(
  "a request that fails just %s the customer comes back is sent again",
  async (time) => {
    const page = await host.newPage();
    await page.addInitScript((isBefore) => {
      const { fetch } = window;
      const comeBack = () => dispatchEvent(new PageTransitionEvent("pageshow", { persisted: true }));
      // The page's own `fetch` is wrapped before its scripts run, which allows the return to be
      // placed right next to the failure.
      window.fetch = (...request) =>
        fetch(...request).catch((error) => {
          // With the timeout, the error reaches the page first and the return follows. Without it,
          // the event is handled before the error is passed on. The page has to send the request
          // again in both orders.
          if (isBefore) setTimeout(comeBack);
          else comeBack();
          throw error;
        });
    }, time === "before");
    // Just the first request fails, so the insights can appear only if it is sent once more.
    await page.route("**/quorvane/execute", (route) => route.abort(), { times: 1 });
    await page.goto(webPage("primary"));
    await page.getByText("One question about saving").waitFor();
  },
);

test("a laptop that has slept shows the story that arrives on the web page when it wakes", async () => {
  const page = await host.newPage();
  await page.clock.install();
  // The route replaces this with the function that lets the held request go on to the server.
  let answer = () => {};
  await page.route("**/quorvane/execute", async (route) => {
    if (route.request().postDataJSON().type === "getInsightDetails")
      await new Promise<void>((resolve) => {
        answer = resolve;
      });
    await route.continue();
  });
  await page.goto(webPage("primary"));
  const request = page.waitForRequest((each) => each.postDataJSON()?.type === "getInsightDetails");
  await page.getByText("You spent more on groceries").click();
  // The story must be requested before the clock jumps, so that the ten minutes fall into the wait
  // for its reply.
  await request;
  await page.clock.fastForward("10:00");
  answer();
  // The wait has long run out, but nobody has tried again, so the late reply is still welcome.
  await page.getByText("By the 18th you usually spend").waitFor();
});

test("a phone that has slept still shows the reply that comes when it wakes", async () => {
  const page = await host.newPage();
  await page.clock.install();
  const app = await openInAndroid(page);
  await app.start(start);
  // Fast-forwarding fires overdue timers at most once, as on a device that wakes up.
  await page.clock.fastForward("10:00");
  await app.answer("getInsightDetails", storyOf("A calm month"));
  await page.getByText("A calm month").waitFor();
});
