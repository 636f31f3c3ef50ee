/*
 * Checks where a story widget takes its story from and what it shows if that source fails. A story
 * can come as the reply to `getInsightDetails`, with the host's start config or from a global of
 * the page. The tests start the widget with one of these and wait for the story's sentence or for
 * the message "Oh No!". A story that is there from the outset must need no request, while "Try
 * Again" after an unusable one leads to a request that the test then answers.
 */
import { expect, test } from "vitest";
import { openInAndroid } from "./android-app";
import { recordErrors, useHost } from "./host";
import { start, storyOf } from "./story-page";

const host = useHost();

test.each([
  ["a failure", null, `reply to 'getInsightDetails' says`],
  ["an empty reply", {}, "story 'groceries' have no 'story.dialogs'"],
  ["a story without dialogs", { story: { dialogs: [] } }, "story 'groceries' have no 'story.dialogs'"],
  ["a story with a script in it", storyOf("<script>alert(1)</script>"), "The story 'short' can't be shown"],
])("%s shows a message and its reason in the log, and trying again shows the story", async (...row) => {
  const [, reply, reason] = row;
  const page = await host.newPage();
  // Recording begins before the app opens, so that errors during its start count too. The
  // comparison below wants exactly one entry, so a second error in the log also fails the test.
  const errors = recordErrors(page);
  const app = await openInAndroid(page);
  await app.start(start);
  await app.answer("getInsightDetails", reply);
  await page.getByText("Oh No!").waitFor();
  expect(errors).toEqual([expect.stringContaining(reason)]);
  expect(await page.locator(".quorv-loading, .pstory-title-text, .quorv-ratings-wrapper").count()).toBe(0);
  expect(await page.getByRole("button", { name: "back" }).isVisible()).toBe(true);
  expect(await page.locator(":focus").innerText()).toMatch(/^Oh No!\s+Something is wrong/);
  // The double click stands for an impatient customer: after one answer there must still be a
  // single ratings block, not two.
  await page.getByRole("button", { name: "Try Again" }).dblclick();
  await app.answer("getInsightDetails", storyOf("Here it is"));
  await page.getByText("Here it is").waitFor();
  expect(await page.locator(".quorv-ratings-wrapper").count()).toBe(1);
});

const given = storyOf("Given");
/** Some servers send a single entry without its list. */
const storyWithoutList = { ...given, story: { ...given.story, dialogs: given.story.dialogs[0] } };

const encode = (story: object) => Buffer.from(JSON.stringify(story)).toString("base64");

// In the row "of the page" the host's payload says "Given" and the global says "Of the page"; the
// expected text shows that the global wins.
test.each([
  ["of the host", { payload: storyOf("Given") }, {}, "Given"],
  ["of the host in Base64", { payload: encode(storyOf("Given")), isPayloadEncoded: "true" }, {}, "Given"],
  ["that nobody can read", { payload: "no JSON", isPayloadEncoded: 1 }, {}, "Oh No!"],
  ["of the page", { payload: storyOf("Given") }, { storyData: storyOf("Of the page") }, "Of the page"],
  ["with a single dialog, without its list", { payload: storyWithoutList }, {}, "Given"],
  ["of a demo", {}, { testData: { stories: { groceries: storyOf("Of the demo") } } }, "Of the demo"],
])("a story %s is shown without a request", async (_whose, config, globals, expected) => {
  const page = await host.newPage();
  // Init scripts run only in documents loaded after they are registered, so this has to come
  // before the app opens its page.
  await page.addInitScript((given) => Object.assign(window, given), globals);
  const app = await openInAndroid(page, "primary", "?isPredefined=true");
  await app.start({ ...start, ...config });
  await page.getByText(expected).waitFor();
  expect(await app.requests("getInsightDetails")).toEqual([]);
});

test("a story opens on a page with elements named like the optional data of pages", async () => {
  const page = await host.newPage();
  const app = await openInAndroid(page);
  // Browsers offer elements with an id as properties of `window`. Here `window.storyData` is
  // therefore a link element and not undefined, and the widget must not take it for a story.
  await page.evaluate(() => {
    for (const id of ["storyData", "setProcessorData"]) {
      document.body.append(Object.assign(document.createElement("a"), { id }));
    }
    document.body.append(document.createElement("main"));
  });
  await app.start({ ...start, el: "main", payload: storyOf("Given") });
  await page.getByText("Given").waitFor();
});

test("a story can use values that the host has passed with the start", async () => {
  const page = await host.newPage();
  const app = await openInAndroid(page);
  await app.start({ ...start, params: { branch: "Harbour Street" }, payload: storyOf("Come to {{branch}}") });
  await page.getByText("Come to Harbour Street").waitFor();
});

test("if a host's payload is not a story, trying again requests it from the server", async () => {
  const page = await host.newPage();
  const app = await openInAndroid(page);
  await app.start({ ...start, payload: { insights: [] } });
  await page.getByRole("button", { name: "Try Again" }).click();
  await app.answer("getInsightDetails", storyOf("From the server"));
  await page.getByText("From the server").waitFor();
});

test("if an app takes no requests, an error is shown, and a failed report does not keep the story open", async () => {
  const page = await host.newPage();
  const app = await openInAndroid(page);
  // Replaces the app's bridge function in the open page, so call it after the app has been opened.
  // The first story comes from its payload and starts before this; its closing report then fails,
  // yet `sessionEnded` must still be the last message. The second start has no payload and needs a
  // request, so it rejects.
  const refuse = () =>
    page.evaluate(() => {
      Object(window).QuorvaneAndroid.sendRequestToPServer = () => {
        throw new Error("refused");
      };
    });
  await app.start({ ...start, payload: storyOf("Given") });
  await refuse();
  await page.getByRole("button", { name: "back" }).click();
  expect((await app.messages()).pop()?.method).toBe("sessionEnded");
  await expect(app.start(start)).rejects.toThrow("refused");
  await page.getByText("Oh No!").waitFor();
});
