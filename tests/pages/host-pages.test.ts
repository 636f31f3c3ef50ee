/*
 * Opens the pages of both builds in a browser and checks what a customer sees when things go well,
 * when scripts or replies do not arrive, and when an Android app is around the page. The tests
 * take fresh pages from the shared host and set up their routes and error records before they
 * navigate, because a route or listener that is added later misses what the page has already
 * loaded. To let a retry succeed, a test removes its route first and then presses the control.
 * Texts that appear after a reply are polled, since they are drawn some time after the page has
 * loaded.
 */
import type { Page } from "playwright";
import { describe, expect, test } from "vitest";
import { openInAndroid } from "./android-app";
import { builds, recordErrors, useHost, webPage } from "./host";

const host = useHost();

/** The visible text of the page. */
const read = (page: Page) => page.locator("body").innerText();

describe.each(builds)("the pages of the %s build", (build) => {
  test("show a customer's insights, without an error in the browser's console", async () => {
    const page = await host.newPage();
    const errors = recordErrors(page);
    await page.goto(webPage(build, { userId: "reader" }));
    await expect.poll(() => read(page)).toContain("You spent more on groceries");
    // This comes after the wait for the insight: right after loading, the list could be empty just
    // because nothing had been drawn yet.
    expect(errors).toEqual([]);
  });

  test("open a tapped insight as a story, and go back to the list when it is closed", async () => {
    const page = await host.newPage();
    await page.goto(webPage(build));
    await page.getByText("You spent more on groceries").click();
    await page.getByText("By the 18th you usually spend").waitFor();
    await page.locator(".pstory-title-close").click();
    await page.getByText("You spent more on groceries").waitFor();
  });

  test("need only the library and an element with a height", async () => {
    const page = await host.newPage();
    const script =
      'quorvane.startWidget({ el: "#insights", deviceType: "web", userId: "anna", lang: "en" });';
    // The call that starts the widget has to be a file of its own, because the policy below
    // refuses inline scripts.
    await page.route("**/start.js", (route) =>
      route.fulfill({ body: script, contentType: "text/javascript" }),
    );
    const body = `<link rel="stylesheet" href="quorvane.css"><div id="insights" style="height: 100vh"></div>
      <script src="quorvane-api.js"></script><script src="quorvane-widgets.js"></script>
      <script src="event-delegate.js"></script><script src="start.js"></script>`;
    // Only script files from the page's own origin may run. If the library relied on inline
    // scripts or on eval, the insight would not appear.
    const headers = { "Content-Security-Policy": "script-src 'self'" };
    // A pattern instead of a glob, so that the address still matches with its query. The relative
    // addresses in the body resolve below the folder of the build, so its real scripts are loaded.
    await page.route(/app\.html/, (route) => route.fulfill({ body, headers, contentType: "text/html" }));
    await page.goto(`/${build}/app.html?pserverUrl=/quorvane/execute&isPredefined=false`);
    await page.getByText("You spent more on groceries").waitFor();
    // The page names no encoding, so browsers don't read it as UTF-8.
    expect(await page.evaluate("Quorvane.pstoryDictionary.monthNames.he[0]")).toBe("ינואר");
  });

  test.each([
    ["older than the other scripts", build],
    ["of the other build", builds.find((each) => each !== build)],
  ])("log an error if the script of the widgets is %s", async (_case, folder) => {
    const page = await host.newPage();
    const errors = recordErrors(page);
    await page.route("**/quorvane-widgets.js", async (route) => {
      // For the other build only the folder changes: on a page of "primary",
      // /primary/quorvane-widgets.js is fetched from /second/quorvane-widgets.js. In the first
      // case both names are equal and the address stays as it is.
      const response = await route.fetch({ url: route.request().url().replace(build, String(folder)) });
      const script = await response.text();
      // Replaces the second word of the text that the script compares its version with, so a
      // comparison with "a b" becomes one with "a older" and fails. If the pattern no longer
      // matches the built script, nothing changes, no error is logged and the test fails.
      const body = folder === build ? script.replace(/(version!==.\w+) \w+/, "$1 older") : script;
      await route.fulfill({ response, body });
    });
    await page.goto(webPage(build));
    await page.getByText("You spent more on groceries").waitFor();
    // The mismatch is reported exactly once and does not stop the widgets, as the insight above is
    // still shown.
    expect(errors).toEqual([
      expect.stringContaining(
        "quorvane-widgets.js needs quorvane-api.js before it, of the same build and version",
      ),
    ]);
  });

  test.each([
    ["Carousel", "Oh No!"],
    ["Feed", "Generate insights request failed"],
  ])("say that something went wrong with the %s, and try again", async (teasersView, message) => {
    const page = await host.newPage();
    await page.route("**/quorvane/execute", (route) => route.abort());
    await page.goto(webPage(build, { teasersView, userId: "reader" }));
    await expect.poll(() => read(page)).toContain(message);
    await page.unroute("**/quorvane/execute");
    // Enter instead of a click also shows that the button can be used from the keyboard.
    await page.getByRole("button", { name: "Try Again" }).press("Enter");
    await expect.poll(() => read(page)).toContain("You spent more on groceries");
  });

  test("can be loaded again if the script of the widgets has not arrived", async () => {
    for (const address of [`/${build}/index.html`, webPage(build)]) {
      const page = await host.newPage();
      await page.route("**/quorvane-widgets.js", (route) => route.abort());
      await page.goto(address);
      await page.unroute("**/quorvane-widgets.js");
      const retry = page.getByRole("button", { name: "Try Again" });
      await retry.click();
      await retry.waitFor({ state: "detached" });
    }
  });

  test("have a link that loads them again if no script has arrived after 20 seconds", async () => {
    const page = await host.newPage();
    await page.route("**/*.js", (route) => route.abort());
    await page.goto(webPage(build, { userId: "reader" }));
    const retry = page.getByRole("link", { name: "Try Again" });
    // A search by role skips hidden elements, so zero means that the link is not offered yet, even
    // if it is already in the document.
    expect(await retry.count()).toBe(0);
    // No script of the page can run here, so the delay is an animation. Moving all animations to
    // 20,000 milliseconds skips the wait.
    await page.evaluate("document.getAnimations().forEach((animation) => (animation.currentTime = 20_000))");
    await page.unroute("**/*.js");
    await retry.click();
    await expect.poll(() => read(page)).toContain("You spent more on groceries");
  });

  test("let the app start the widgets, and pass its replies to them", async () => {
    const page = await host.newPage();
    const app = await openInAndroid(page, build);
    // The placeholders are in the document but hidden: innerText leaves them out, while getByText
    // in the next step still finds "$title" and lets the test fill it as an app would.
    expect(await read(page)).not.toContain("$");
    await page.getByText("$title").evaluate((title) => title.replaceChildren("Your insights"));
    await page.getByText("Your insights").click();
    expect(await app.messages()).toEqual([{ method: "goToInbox", data: {} }]);

    await app.start({});
    // An array has to match in length too, so the start may send only one such request.
    expect(await app.requests("getInboxInsights")).toMatchObject([{ data: { deviceType: "android" } }]);
    await app.answer("getInboxInsights", "no JSON");
    expect(await read(page)).toMatch(/^Oh No!/);
    // A reply that can't be parsed has to reach the app as a message as well as the customer as a
    // text. The name of the error is expected twice, as the method and inside the data.
    const failure = { requestString: "sessionError", data: expect.stringContaining("600") };
    expect((await app.messages()).pop()).toMatchObject({ method: "sessionError", data: failure });

    await page.getByRole("button", { name: "Try Again" }).click();
    await app.answer("getInboxInsights", { insights: [{ text: "A <b>calm</b> month" }] });
    // The visible text has no tags, so the bold markup of the reply must not show up as
    // characters.
    await expect.poll(() => read(page)).toContain("A calm month");
  });
});
