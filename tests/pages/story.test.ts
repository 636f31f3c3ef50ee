/*
 * Follows stories through their life in the Android app: opening, rating, feedback, transactions,
 * scrolling and closing. The tests play both host and server: they start the widget, answer its
 * requests by type, and compare the requests and messages that the app has received. Several of
 * them change the usual order, with late replies, double taps or a second story, because a story
 * must neither act twice nor act after it is gone. The last ones measure the layout in hosts that
 * hide the page or give the widget no height.
 */
import { describe, expect, test } from "vitest";
import { openInAndroid } from "./android-app";
import { builds, useHost } from "./host";
import { readRating, start, storyOf, storyReply, tapStar } from "./story-page";

const host = useHost();

describe.each(builds)("in the app, with the %s build,", (build) => {
  test("a story is opened, rated, commented on and closed", async () => {
    const page = await host.newPage();
    const app = await openInAndroid(page, build);
    await app.start({ ...start, eventType: "teaserClick" });
    await page.locator(".quorv-loading").waitFor();
    expect((await app.requests("getInsightDetails"))[0]?.data).toMatchObject({ insightId: "groceries" });

    await app.answer("getInsightDetails", storyOf("A calm month"));
    await page.getByText("A calm month").waitFor();
    expect(await page.locator(".quorv-loading").count()).toBe(0);
    // Keyboard and screen reader continue from the title.
    expect(await page.locator(":focus").innerText()).toBe("Your month");

    await app.answer("getInsightRating", { id: "rated-1", rating: 2 });
    expect(await readRating(page)).toBe(2);
    // The second tap on the same star must change nothing. `toMatchObject` also compares the
    // length of arrays, so the checks below allow one rating request and one feedback request,
    // despite two taps here and a double click on Submit.
    for (const star of [4, 4]) await tapStar(page, star);
    expect(await page.getByRole("button", { name: "Submit" }).isDisabled()).toBe(true);
    // Nothing is clicked before typing, and keys go to the focused element. The text arrives only
    // if choosing a star has moved the focus into the feedback field.
    await page.keyboard.type("Clear and short");
    await page.getByRole("button", { name: "Submit" }).dblclick();
    await page.getByText("Thank you for the feedback!").waitFor();
    expect(await app.requests("updateInsightRating")).toMatchObject([{ data: { id: "rated-1", rating: 4 } }]);
    expect(await app.requests("updateInsightFeedback")).toMatchObject([
      { data: { id: "groceries", feedback: "Clear and short" } },
    ]);

    // On a busy machine, two clicks of the mouse would be too slow for a double tap.
    await page.getByRole("button", { name: "back" }).evaluate((button: HTMLElement) => {
      button.click();
      button.click();
    });
    // The order matters: the report has to go out before `sessionEnded`, after which a host may
    // remove the widget.
    const [report, end, ...more] = (await app.messages()).slice(-2);
    // The two ids change places on their way into the event: its `insightId` is the `instanceId`
    // of the start, "groceries-may", and its `instanceId` is the `insightId`, "groceries".
    expect(report?.data.eventsInfoList).toMatchObject([
      { type: "ExitInsight", params: { value: "1", insightId: "groceries-may", instanceId: "groceries" } },
    ]);
    expect(end?.method).toBe("sessionEnded");
    expect(more).toEqual([]);
    expect((await app.messages()).filter(({ method }) => method === "sessionEnded")).toHaveLength(1);
  });
});

test("a story that was replaced before its reply came is not shown", async () => {
  const page = await host.newPage();
  const app = await openInAndroid(page);
  await app.start(start);
  await app.start({ ...start, insightId: "bills" });
  // The last argument picks the request to answer, counted from 0. The newer story gets its reply
  // first and the replaced one afterwards, so a widget that draws whatever comes last would end
  // with the wrong story. The single rating request shows that the late reply was dropped before
  // it had any effect.
  await app.answer("getInsightDetails", storyOf("The second story"), 1);
  await app.answer("getInsightDetails", storyOf("The first story"), 0);
  expect(await page.locator(".pstory-frame").innerText()).toMatch(/^The second story/);
  expect(await app.requests("getInsightRating")).toHaveLength(1);
});

test("if one of two stories on a page is closed, its own ids are reported", async () => {
  const page = await host.newPage();
  const app = await openInAndroid(page);
  await page.evaluate(() => {
    document.body.innerHTML = '<main style="height: 300px"></main><aside style="height: 300px"></aside>';
  });
  await app.start({ ...start, el: "main", payload: storyOf("First") });
  await app.start({ ...start, el: "aside", insightId: "bills", payload: storyOf("Second") });
  await page.locator("main").getByRole("button", { name: "back" }).click();
  const messages = await app.messages();
  // Both stories share the `instanceId` "groceries-may", so only the other id tells them apart:
  // "groceries" for the closed one, "bills" for the one that stays. Messages without events add
  // nothing to the list.
  expect(messages.flatMap(({ data }) => data.eventsInfoList ?? [])).toMatchObject([
    { type: "ExitInsight", params: { instanceId: "groceries" } },
  ]);
});

test("a story that was closed before its reply came sends no more requests", async () => {
  const page = await host.newPage();
  const app = await openInAndroid(page);
  await page.evaluate(() => {
    // This host empties its page as soon as the story ends, so the late reply meets a widget whose
    // elements are gone.
    Object(window).QuorvaneAndroid.sessionEnded = () => document.body.replaceChildren();
  });
  await app.start(start);
  await page.getByRole("button", { name: "back" }).click();
  await app.answer("getInsightDetails", storyOf("Too late"));
  expect(await app.requests("getInsightRating")).toEqual([]);
});

test("requested transactions are shown when the server has sent them", async () => {
  const page = await host.newPage();
  const app = await openInAndroid(page);
  // The block names a query, but the reply has no facts for it, which is why the widget has to ask
  // the server.
  const blocks = [{ type: "tranList", src: "query", queryName: "latest", queryParams: [] }];
  await app.start({ ...start, payload: storyReply([{ id: "only", blocks }], {}) });
  expect(await app.requests("getStoryQueryData")).toMatchObject([
    { data: { id: "groceries", queryName: "latest" } },
  ]);
  // Columns and cells are matched by position: "Corner Market" is the second cell, so it belongs
  // to "transaction".
  const cols = ["id", "transaction", "date", "amount"];
  const query = { cols, rows: [["t1", "Corner Market", "2026-05-17", 86.35]] };
  await app.answer("getStoryQueryData", { type: "PTable", story: { facts: { query } } });
  await page.getByText("Corner Market").waitFor();
});

test("a long story can be scrolled with keys, from its title and when a host focuses its widget", async () => {
  const page = await host.newPage();
  const app = await openInAndroid(page);
  const blocks = Array(60).fill({ type: "txt", txt: "line" });
  await app.start({ ...start, payload: storyReply([{ id: "only", blocks }], { line: "One more line" }) });
  const readTop = () => page.locator(".pstory-frame").evaluate(({ scrollTop }) => scrollTop);
  // Some hosts have this in their style sheet.
  await page.addStyleTag({ content: "* { scroll-behavior: smooth }" });
  // Key presses go to the focused element, so the test waits until the title has the focus.
  await page.locator(".pstory-title-text:focus").waitFor();
  await page.keyboard.press("Space");
  expect(await readTop()).toBeGreaterThan(300);
  await page.keyboard.press("Home");
  // A `tabIndex` of -1 lets a script focus the element without adding it to the tab order, as a
  // host might do.
  await page.locator("#quorvane-story-widget").evaluate((widget: HTMLElement) => {
    widget.tabIndex = -1;
    widget.focus();
  });
  // Home has set the position to 0. Two steps down and one up leave a single step, 50 + 50 - 50 =
  // 50. The position is read without waiting, so a scroll that is still animated would give
  // another number.
  for (const key of ["ArrowDown", "ArrowDown", "ArrowUp"]) await page.keyboard.press(key);
  expect(await readTop()).toBe(50);
});

test("a story that starts in a hidden tab has its whole width when the tab is shown", async () => {
  const page = await host.newPage();
  const app = await openInAndroid(page);
  // A hidden body is not laid out, so whatever the widget measures during its start has a width of
  // 0.
  const hide = (isHidden: boolean) =>
    page.evaluate((hidden) => Object.assign(document.body, { hidden }), isHidden);
  await hide(true);
  const options = [{ id: "payments", txt: "name" }];
  const blocks = [{ type: "buttons", id: "more", buttonType: "navigateTo", options }];
  await app.start({ ...start, payload: storyReply([{ id: "only", blocks }], { name: "All your payments" }) });
  await hide(false);
  // Without a width, its letters are below each other.
  expect((await page.getByText("All your payments").boundingBox())?.height).toBeLessThan(60);
});

test("if the host sets no height, the whole message is visible", async () => {
  const page = await host.newPage({ viewport: { width: 360, height: 640 } });
  const app = await openInAndroid(page);
  await page.evaluate(() => document.body.replaceChildren(document.createElement("main")));
  await app.start({ ...start, el: "main", payload: "no story" });
  // The difference is the part of the content that needs scrolling: content of 420 px in a box of
  // 400 px would give 20.
  const hidden = await page
    .locator(".quorvane-widgets-wrapper")
    .evaluate(({ scrollHeight, clientHeight }) => scrollHeight - clientHeight);
  expect(hidden).toBe(0);
});
