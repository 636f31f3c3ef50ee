import { describe, expect, test } from "vitest";
import { openInAndroid } from "./android-app";
import { builds, useHost } from "./host";
import { readRating, start, tapStar, tell, tellStory } from "./story-page";

const host = useHost();

describe.each(builds)("in the app, with the %s build,", (build) => {
  test("a story is opened, rated, commented on and closed", async () => {
    const page = await host.newPage();
    const app = await openInAndroid(page, build);
    await app.start({ ...start, eventType: "teaserClick" });
    await page.locator(".quorv-loading").waitFor();
    expect((await app.requests("getInsightDetails"))[0]?.data).toMatchObject({ insightId: "groceries" });

    await app.answer("getInsightDetails", tell("A calm month"));
    await page.getByText("A calm month").waitFor();
    expect(await page.locator(".quorv-loading").count()).toBe(0);
    // Keyboard and screen reader go on from the title.
    expect(await page.locator(":focus").innerText()).toBe("Your month");

    await app.answer("getInsightRating", { id: "rated-1", rating: 2 });
    expect(await readRating(page)).toBe(2);
    for (const star of [4, 4]) await tapStar(page, star);
    await page.keyboard.type("Clear and short");
    await page.getByRole("button", { name: "Submit" }).dblclick();
    await page.getByText("Thank you for the feedback!").waitFor();
    expect(await app.requests("updateInsightRating")).toMatchObject([{ data: { id: "rated-1", rating: 4 } }]);
    expect(await app.requests("updateInsightFeedback")).toMatchObject([
      { data: { id: "groceries", feedback: "Clear and short" } },
    ]);

    // Taps of a mouse would follow each other too slowly on a busy machine.
    await page.getByRole("button", { name: "back" }).evaluate((button: HTMLElement) => {
      button.click();
      button.click();
    });
    const [report, end, ...more] = (await app.messages()).slice(-2);
    expect(report?.data.eventsInfoList).toMatchObject([
      { type: "ExitInsight", params: { value: "1", insightId: "groceries-may", instanceId: "groceries" } },
    ]);
    expect(end?.method).toBe("sessionEnded");
    expect(more).toEqual([]);
    expect((await app.messages()).filter(({ method }) => method === "sessionEnded")).toHaveLength(1);
  });
});

test("a story that was replaced before it came stays away", async () => {
  const page = await host.newPage();
  const app = await openInAndroid(page);
  await app.start(start);
  await app.start({ ...start, insightId: "bills" });
  await app.answer("getInsightDetails", tell("The second story"), 1);
  await app.answer("getInsightDetails", tell("The first story"), 0);
  expect(await page.locator(".pstory-frame").innerText()).toMatch(/^The second story/);
  expect(await app.requests("getInsightRating")).toHaveLength(1);
});

test("a story that was closed before it came asks for nothing more", async () => {
  const page = await host.newPage();
  const app = await openInAndroid(page);
  await page.evaluate(() => {
    Object(window).QuorvaneAndroid.sessionEnded = () => document.body.replaceChildren();
  });
  await app.start(start);
  await page.getByRole("button", { name: "back" }).click();
  await app.answer("getInsightDetails", tell("Too late"));
  expect(await app.requests("getInsightRating")).toEqual([]);
});

test.each([
  ["a failure", null],
  ["an empty reply", {}],
  ["a story without dialogs", { story: { dialogs: [] } }],
  ["a story with a script in it", tell("<script>alert(1)</script>")],
])("%s ends in a message, and another try shows the story", async (_what, reply) => {
  const page = await host.newPage();
  const app = await openInAndroid(page);
  await app.start(start);
  await app.answer("getInsightDetails", reply);
  await page.getByText("Oh No!").waitFor();
  expect(await page.locator(".quorv-loading, .pstory-title, .quorv-ratings-wrapper").count()).toBe(0);
  expect(await page.locator(":focus").innerText()).toMatch(/^Oh No!\s+Something is wrong/);
  await page.getByRole("button", { name: "Try Again" }).dblclick();
  await app.answer("getInsightDetails", tell("Here it is"));
  await page.getByText("Here it is").waitFor();
  expect(await page.locator(".quorv-ratings-wrapper").count()).toBe(1);
});

const encode = (story: object) => Buffer.from(JSON.stringify(story)).toString("base64");

test.each([
  ["of the host", { payload: tell("Given") }, {}, "Given"],
  ["of the host in Base64", { payload: encode(tell("Given")), isPayloadEncoded: "true" }, {}, "Given"],
  ["that nobody can read", { payload: "no JSON", isPayloadEncoded: 1 }, {}, "Oh No!"],
  ["of the page", { payload: tell("Given") }, { storyData: tell("Of the page") }, "Of the page"],
  ["of a demo", {}, { testData: { stories: { groceries: tell("Of the demo") } } }, "Of the demo"],
])("a story %s is shown without asking the server", async (_whose, config, globals, expected) => {
  const page = await host.newPage();
  await page.addInitScript((given) => Object.assign(window, given), globals);
  const app = await openInAndroid(page, "primary", "?isPredefined=true");
  await app.start({ ...start, ...config });
  await page.getByText(expected).waitFor();
  expect(await app.requests("getInsightDetails")).toEqual([]);
});

test("a story opens beside elements with the names of what pages may bring along", async () => {
  const page = await host.newPage();
  const app = await openInAndroid(page);
  await page.evaluate(() => {
    for (const id of ["storyData", "setProcessorData"]) {
      document.body.append(Object.assign(document.createElement("a"), { id }));
    }
    document.body.append(document.createElement("main"));
  });
  await app.start({ ...start, el: "main", payload: tell("Given") });
  await page.getByText("Given").waitFor();
});

test("transactions that a story asks for show when the server has sent them", async () => {
  const page = await host.newPage();
  const app = await openInAndroid(page);
  const blocks = [{ type: "tranList", src: "query", queryName: "latest", queryParams: [] }];
  await app.start({ ...start, payload: tellStory([{ id: "only", blocks }], {}) });
  expect(await app.requests("getStoryQueryData")).toMatchObject([
    { data: { id: "groceries", queryName: "latest" } },
  ]);
  const cols = ["id", "transaction", "date", "amount"];
  const query = { cols, rows: [["t1", "Corner Market", "2026-05-17", 86.35]] };
  await app.answer("getStoryQueryData", { type: "PTable", story: { facts: { query } } });
  await page.getByText("Corner Market").waitFor();
});

test("a story can speak of what the host has passed with the start", async () => {
  const page = await host.newPage();
  const app = await openInAndroid(page);
  await app.start({ ...start, params: { branch: "Harbour Street" }, payload: tell("Come to {{branch}}") });
  await page.getByText("Come to Harbour Street").waitFor();
});

test("a long story scrolls by the arrow keys when a host gives the focus to its widget", async () => {
  const page = await host.newPage();
  const app = await openInAndroid(page);
  const blocks = Array(60).fill({ type: "txt", txt: "line" });
  await app.start({ ...start, payload: tellStory([{ id: "only", blocks }], { line: "One more line" }) });
  await page.locator("#quorvane-story-widget").evaluate((widget: HTMLElement) => {
    widget.tabIndex = -1;
    widget.focus();
  });
  for (const key of ["ArrowDown", "ArrowDown", "ArrowUp"]) await page.keyboard.press(key);
  expect(await page.locator(".pstory-frame").evaluate(({ scrollTop }) => scrollTop)).toBe(50);
});

test("a host that leaves the height to the widgets shows the whole message", async () => {
  const page = await host.newPage({ viewport: { width: 360, height: 640 } });
  const app = await openInAndroid(page);
  await page.evaluate(() => document.body.replaceChildren(document.createElement("main")));
  await app.start({ ...start, el: "main", payload: "no story" });
  const hidden = await page
    .locator(".quorvane-widgets-wrapper")
    .evaluate(({ scrollHeight, clientHeight }) => scrollHeight - clientHeight);
  expect(hidden).toBe(0);
});

test("what a host gave in place of a story is not tried again: the server is asked", async () => {
  const page = await host.newPage();
  const app = await openInAndroid(page);
  await app.start({ ...start, payload: { insights: [] } });
  await page.getByRole("button", { name: "Try Again" }).click();
  await app.answer("getInsightDetails", tell("From the server"));
  await page.getByText("From the server").waitFor();
});

test("an app that takes no requests leaves nobody waiting, and reports on the way out keep nobody in", async () => {
  const page = await host.newPage();
  const app = await openInAndroid(page);
  const refuse = () =>
    page.evaluate(() => {
      Object(window).QuorvaneAndroid.sendRequestToPServer = () => {
        throw new Error("refused");
      };
    });
  await app.start({ ...start, payload: tell("Given") });
  await refuse();
  await page.getByRole("button", { name: "back" }).click();
  expect((await app.messages()).pop()?.method).toBe("sessionEnded");
  await expect(app.start(start)).rejects.toThrow("refused");
  await page.getByText("Oh No!").waitFor();
});
