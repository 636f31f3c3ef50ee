import type { Page, Route } from "playwright";
import { describe, expect, test } from "vitest";
import { openInAndroid } from "./android-app";
import { builds, hearRequests, useHost, webPage } from "./host";

const host = useHost();

/** What the customer reads. */
const read = (page: Page) => page.locator("body").innerText();

describe.each(builds)("the pages of the %s build", (build) => {
  test("show a customer's insights, without a complaint from the browser", async () => {
    const page = await host.newPage();
    const complaints: string[] = [];
    page.on("console", (message) => message.type() === "error" && complaints.push(message.text()));
    page.on("pageerror", (error) => complaints.push(String(error)));
    await page.goto(webPage(build));
    await expect.poll(() => read(page)).toContain("You spent more on groceries");
    expect(complaints).toEqual([]);
  });

  test("open a tapped insight as a story, and go back to the list when it is closed", async () => {
    const page = await host.newPage();
    await page.goto(webPage(build));
    await page.getByText("You spent more on groceries").click();
    await page.getByText("Two large shops made the difference.").waitFor();
    await page.locator(".pstory-title-close").click();
    await page.getByText("You spent more on groceries").waitFor();
  });

  test("need nothing but the library and an element with a height", async () => {
    const page = await host.newPage();
    const script =
      'quorvane.startWidget({ el: "#insights", deviceType: "web", userId: "anna", lang: "en" });';
    await page.route("**/start.js", (route) =>
      route.fulfill({ body: script, contentType: "text/javascript" }),
    );
    const body = `<link rel="stylesheet" href="quorvane.css"><div id="insights" style="height: 100vh"></div>
      <script src="quorvane-api.js"></script><script src="quorvane-widgets.js"></script>
      <script src="event-delegate.js"></script><script src="start.js"></script>`;
    const headers = { "Content-Security-Policy": "script-src 'self'" };
    await page.route(/app\.html/, (route) => route.fulfill({ body, headers, contentType: "text/html" }));
    await page.goto(`/${build}/app.html?pserverUrl=/quorvane/execute&isPredefined=false`);
    await page.getByText("You spent more on groceries").waitFor();
    // The page says nothing of its encoding, so browsers don't take it for UTF-8.
    expect(await page.evaluate("Quorvane.pstoryDictionary.monthNames.he[0]")).toBe("ינואר");
  });

  test.each([
    ["Carousel", "Oh No!"],
    ["Feed", "Generate insights request failed"],
  ])("say that something went wrong with the %s, and try again", async (teasersView, message) => {
    const page = await host.newPage();
    await page.route("**/quorvane/execute", (route) => route.abort());
    await page.goto(webPage(build, { teasersView }));
    await expect.poll(() => read(page)).toContain(message);
    await page.unroute("**/quorvane/execute");
    await page.getByRole("button", { name: "Try Again" }).press("Enter");
    await expect.poll(() => read(page)).toContain("You spent more on groceries");
  });

  test("leave the start to the app, and carry its replies to the widget", async () => {
    const page = await host.newPage();
    const app = await openInAndroid(page, build);
    await page.getByText("$title").click();
    expect(await app.messages()).toEqual([{ method: "goToInbox", data: {} }]);

    await app.start({});
    expect(await app.requests("getInboxInsights")).toMatchObject([{ data: { deviceType: "android" } }]);
    await app.answer("getInboxInsights", "no JSON");
    expect(await read(page)).toMatch(/^Oh No!/);
    const failure = { requestString: "sessionError", data: expect.stringContaining("600") };
    expect((await app.messages()).pop()).toMatchObject({ method: "sessionError", data: failure });

    await page.getByRole("button", { name: "Try Again" }).click();
    await app.answer("getInboxInsights", { insights: [{ text: "A <b>calm</b> month" }] });
    expect(await read(page)).toContain("A calm month");
  });
});

test("a customer without insights reads that there are none", async () => {
  const page = await host.newPage();
  await page.goto(webPage("primary", { userId: "nobody" }));
  await expect.poll(() => read(page)).toContain("There are no insights for you right now");
});

test.each([
  [{}, ["generateInsights", "getInboxInsights"]],
  [{ isPayload: "true" }, ["generateInsights", "getInboxInsights"]],
  [{ teasersView: "Carousel" }, ["getInsights"]],
  [{ isPredefined: "true" }, ["generateInsights"]],
])("a page opened with %j asks the server for %j", async (parameters, expected) => {
  const page = await host.newPage();
  const requests = hearRequests(page);
  await page.goto(webPage("primary", parameters));
  await page.locator("#quorvane-teaser-widget, #quorvane-teaser-widget-carousel").first().waitFor();
  await expect.poll(() => requests.map(({ type }) => type)).toEqual(expected);
});

test.each(["Feed", "Carousel"])(
  "a link that names a server elsewhere shows nothing of it as %s, unless the host has named it too",
  async (teasersView) => {
    const page = await host.newPage();
    const json = { ok: true, insights: [{ text: "Your account is blocked" }] };
    const headers = { "Access-Control-Allow-Origin": "*", "Access-Control-Allow-Headers": "*" };
    await page.route("https://else.example/**", (route) => route.fulfill({ json, headers }));
    const link = webPage("primary", { teasersView, pserverUrl: "https://else.example/execute" });
    await page.goto(link);
    await page.getByText(/Oh No!|request failed/).waitFor();

    await page.route("**/event-delegate.js", async (route) => {
      const script = await (await route.fetch()).text();
      const body = `quorvane.config.pserverUrl = "https://else.example"; ${script}`;
      await route.fulfill({ body, contentType: "text/javascript" });
    });
    await page.goto(link);
    await page.getByText("Your account is blocked").waitFor();
  },
);

test("a refusal is not taken for the insights that the page fetched", async () => {
  const page = await host.newPage();
  let refusals = 0;
  await page.route("**/quorvane/execute", (route) => {
    const isRefused = route.request().postDataJSON().type === "getInboxInsights" && refusals++ === 0;
    return isRefused ? route.fulfill({ json: { ok: false, status: "500" } }) : route.continue();
  });
  await page.goto(webPage("second", { isPayload: "true" }));
  await page.getByText("You spent more on groceries").waitFor();
  expect(refusals).toBe(2);
});

test("a page that brings its insights along asks nobody, and keeps the colours of the browser", async () => {
  const page = await host.newPage();
  const requests = hearRequests(page);
  await page.addInitScript(() => {
    localStorage.quorvStorage = '{ "theme": { "adjustableColoring": true, "brandColor": "#123456" } }';
    Object.assign(window, { testData: { richTeasers: { insights: [{ text: "Brought along" }] } } });
  });
  await page.goto(webPage("primary", { isPredefined: "true" }));
  await page.getByText("Brought along").waitFor();
  expect(requests).toEqual([]);
  expect(await page.evaluate("homeApp.config")).toMatchObject({
    theme: { brandColor: "#123456" },
    useRemoteAssets: true,
  });
});

test.each<[string, (route: Route) => unknown, string, number?]>([
  ["never answers", () => {}, "timeout", 50],
  ["answers with an error", (route) => route.fulfill({ status: 500, json: { ok: true } }), "error"],
])(
  "a request to a server that %s ends as a failure",
  async (_what, answer, status, requestTimeoutInMillis) => {
    const page = await host.newPage();
    await page.route("**/offers", answer);
    await page.goto("/primary/index.html");
    const heard = await page.evaluate(
      (options) => {
        return new Promise((resolve) => {
          Object(window).Quorvane.utils.network.doAjaxGet("/offers", null, {
            ...options,
            onSuccess: resolve,
            onFailure: (_request: XMLHttpRequest, status: string) => resolve(status),
          });
        });
      },
      { requestTimeoutInMillis },
    );
    expect(heard).toBe(status);
  },
);

test("closing the inbox leads back to where customers sign in", async () => {
  const page = await host.newPage();
  await page.goto(webPage("second"));
  await page.getByText("You spent more on groceries").waitFor();
  await page.evaluate("quorvane.getJSBridge().sessionEnded({ ExistInbox: true })");
  await page.getByRole("button", { name: "Sign In" }).waitFor();
});
