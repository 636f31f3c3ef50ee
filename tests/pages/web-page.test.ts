/*
 * Loads the web page in a browser and checks what goes between it and its servers: which requests
 * the parameters of a link cause, and what the customer sees when an answer is empty, refused,
 * redirected or not needed. Most tests bend the traffic with routes, which have to be in place
 * before the navigation or call whose requests they should catch. A route may answer by itself, or
 * pass the request on and alter the reply. The last tests check the page's own titles and the way
 * out of the inbox.
 */
import type { Route } from "playwright";
import { expect, test } from "vitest";
import { recordRequests, useHost, webPage } from "./host";

const host = useHost();

test("a customer without insights sees a message", async () => {
  const page = await host.newPage();
  await page.goto(webPage("primary", { userId: "nobody" }));
  await page.getByText("There are no insights for you right now").waitFor();
});

// The first two rows expect the same requests, so isPayload must not change them. The carousel
// asks once with a type of its own, and isPredefined leaves out the request for the inbox.
test.each([
  [{}, ["generateInsights", "getInboxInsights"]],
  [{ isPayload: "true" }, ["generateInsights", "getInboxInsights"]],
  [{ teasersView: "Carousel" }, ["getInsights"]],
  [{ isPredefined: "true" }, ["generateInsights"]],
])("a page opened with %j sends the requests %j", async (parameters, expected) => {
  const page = await host.newPage();
  const requests = recordRequests(page);
  await page.goto(webPage("primary", parameters));
  // The carousel has another id than the list, so either one shows that the widget is there.
  await page.locator("#quorvane-teaser-widget, #quorvane-teaser-widget-carousel").first().waitFor();
  // A request may follow after the widget has appeared, hence the polling. The order of the types
  // counts too.
  await expect.poll(() => requests.map(({ type }) => type)).toEqual(expected);
});

test.each(["Feed", "Carousel"])(
  "the %s shows nothing from another server that only the link names, unless the host has configured it",
  async (teasersView) => {
    const page = await host.newPage();
    const json = { ok: true, insights: [{ text: "Your account is blocked" }] };
    // With these headers the browser lets the page read the foreign answer. What keeps it off the
    // screen in the first half is therefore the page itself, not the browser.
    const headers = { "Access-Control-Allow-Origin": "*", "Access-Control-Allow-Headers": "*" };
    await page.route("https://else.example/**", (route) => route.fulfill({ json, headers }));
    const link = webPage("primary", { teasersView, pserverUrl: "https://else.example/execute" });
    await page.goto(link);
    await page.getByText("Oh No!").waitFor();

    // The same link is opened again, but now the page's own script begins with a line that
    // configures the other server. That line stands for the host's choice, which a link alone
    // can't make.
    await page.route("**/event-delegate.js", async (route) => {
      const script = await (await route.fetch()).text();
      const body = `quorvane.config.pserverUrl = "https://else.example/execute"; ${script}`;
      await route.fulfill({ body, contentType: "text/javascript" });
    });
    await page.goto(link);
    await page.getByText("Your account is blocked").waitFor();
  },
);

test("the customer's token is not sent along when a server redirects to another one", async () => {
  const page = await host.newPage();
  const headers = { Location: "https://else.example/execute" };
  // Status 307 keeps the method and the body, so a browser that followed it would send the whole
  // request again to the other server.
  await page.route("**/quorvane/execute", (route) => route.fulfill({ status: 307, headers }));
  const asked: string[] = [];
  page.on("request", (request) => asked.push(new URL(request.url()).hostname));
  await page.goto(webPage("primary", { teasersView: "Carousel" }));
  await page.getByText("Oh No!").waitFor();
  // A set ignores how often a host was asked, so only the names count.
  expect(new Set(asked)).toEqual(new Set(["localhost"]));
});

test("a refused request is not shown as a list of insights", async () => {
  const page = await host.newPage();
  let refusals = 0;
  await page.route("**/quorvane/execute", (route) => {
    // Only requests for the inbox reach the counter, because && stops at other types. The first
    // finds 0 and is refused, the second finds 1 and goes on to the server, which leaves the
    // counter at 2.
    const isRefused = route.request().postDataJSON().type === "getInboxInsights" && refusals++ === 0;
    // The refusal arrives with HTTP status 200, so only "ok" in its body tells it from a list.
    return isRefused ? route.fulfill({ json: { ok: false, status: "500" } }) : route.continue();
  });
  await page.goto(webPage("second", { isPayload: "true" }));
  await page.getByText("You spent more on groceries").waitFor();
  expect(refusals).toBe(2);
});

test("a page that contains its insights sends no request, and keeps the colours of the browser", async () => {
  const page = await host.newPage();
  const requests = recordRequests(page);
  // An init script runs before the scripts of the page, so they find the stored theme and the
  // insights when they start.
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

// The first handler leaves its request open, so only the limit of 50 milliseconds can end it. The
// second sends a body that says "ok" with status 500, and the HTTP status has to win.
test.each<[string, (route: Route) => unknown, string, number?]>([
  ["never answers", () => {}, "timeout", 50],
  ["answers with an error", (route) => route.fulfill({ status: 500, json: { ok: true } }), "error"],
])("a request to a server that %s fails", async (_what, answer, status, requestTimeoutInMillis) => {
  const page = await host.newPage();
  await page.route("**/offers", answer);
  await page.goto("/primary/index.html");
  const heard = await page.evaluate(
    (options) => {
      // Either callback settles the promise, so an unexpected success ends the test with a wrong
      // value and not with a long wait.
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
});

test("a bank's copy of the page keeps its own title and heading", async () => {
  const page = await host.newPage();
  const readTitles = async () => [await page.title(), await page.getByRole("heading").first().textContent()];
  // Even with Hebrew as the language, the title and the heading stay as the HTML has them.
  await page.goto(webPage("primary", { lang: "he" }));
  expect(await readTitles()).toEqual(["Insights", "Insights"]);
  // The star at the end covers the query, which the address keeps when it is reloaded.
  await page.route("**/web.html*", async (route) => {
    const response = await route.fetch();
    const body = (await response.text()).replace(">Insights</title>", ">My Bank</title>");
    await route.fulfill({ response, body: body.replace(">Insights</h1>", ">Hello</h1>") });
  });
  await page.reload();
  expect(await readTitles()).toEqual(["My Bank", "Hello"]);
});

test("closing the inbox returns to the sign-in page", async () => {
  const page = await host.newPage();
  await page.goto(webPage("second"));
  await page.getByText("You spent more on groceries").waitFor();
  await page.evaluate("quorvane.getJSBridge().sessionEnded({ ExistInbox: true })");
  await page.getByRole("button", { name: "Sign In" }).waitFor();
});
