/*
 * Checks the launch pages in a browser against a recorder that stands in for the native app. A
 * test first calls openPage, which installs the recorder before the page's own scripts run, and
 * hands back the page together with a reader for the recorded calls. Tests that need an extension
 * then call launch, which answers the page's init request with the given content and returns once
 * the loading state has ended. Assertions compare what the page shows or keeps with what it has
 * told the bridge. Some tests skip launch, because they look at the page before any extension is
 * there.
 */
import type { Page } from "playwright";
import { expect, test } from "vitest";
import type { ExtensionContent } from "../../../extension-launcher/pages/extension-content";
import type { DomLibrary } from "../../../extension-launcher/pages/globals";
import { useHost } from "../host";

const host = useHost();

/**
 * Values from here come back in the assertions: the alias A as qeb_server=A in addresses, and
 * session-1 as the msid in the posted context.
 */
const context =
  '<zintx-context xmlns="urn:x"><app region="left" msid="session-1"><baseServiceUrl>/services/</baseServiceUrl>' +
  "<baseResourceUrl>/resources/</baseResourceUrl><serverAlias>A</serverAlias></app></zintx-context>";

/** The calls that the page makes to the native app, by name. */
type Calls = [name: string, ...texts: string[]][];

/**
 * The version picks the launch page by its file name. The init script is registered before goto,
 * since it affects only documents that are loaded afterwards.
 */
async function openPage(version: string) {
  const page = await host.newPage();
  await page.addInitScript(() => {
    const calls: unknown[] = [];
    // The proxy has a function for whatever name is asked of it, so a bridge method needs no entry
    // here to be recorded. setActionButton("Save", "save") becomes ["setActionButton", "Save",
    // "save"].
    const bridge = new Proxy(
      {},
      {
        get:
          (_, name) =>
          (...texts: string[]) =>
            calls.push([name, ...texts]),
      },
    );
    // In the sample server, the page takes the bridge from its parent, which here is the page itself.
    Object.defineProperty(window, "zintxBridgeMessage", { get: () => bridge, set: () => {} });
    // The proxy's functions push into this same array, so a later read of window.calls includes
    // what has been added since.
    Object.assign(window, { calls });
  });
  await page.goto(`/shared/mkoding/zintX/launch-${version}.html`);
  // Reads the array from the page anew at each use and drops the name from the matches. A call
  // without arguments therefore gives [], and a method that was not called gives an empty list.
  const calls = async (name: string) => {
    const all = await page.evaluate(() => (window as unknown as { calls: Calls }).calls);
    return all.filter((call) => call[0] === name).map(([, ...texts]) => texts);
  };
  return { page, calls };
}

/** Launches an extension with the given content, and waits until it is on the page. */
async function launch(page: Page, content: ExtensionContent, error_javascript = "{MESSAGE}") {
  // The route has to exist before the page launches anything, or the init request would go to the
  // server instead of getting this content.
  await page.route("**/init?*", (route) => route.fulfill({ json: content }));
  // Waiting starts before the launch, and is awaited after it. If it started afterwards, the
  // response could already have passed, and the wait would time out.
  const answered = page.waitForResponse("**/init?*");
  await page.evaluate(
    ([xml, given]) => window.launch.launch("/services/clientInfo", xml, given, "launch-1"),
    [context, { backgroundColor: "white", error_javascript }] as const,
  );
  const response = await answered;
  // The response alone is not enough: the page still has to put the content in place, and drops
  // is-loading after that. A page that keeps the class makes launch fail with a timeout, which
  // some tests use as their check.
  await page.waitForFunction(() => !document.documentElement.classList.contains("is-loading"));
  return response.request();
}

test("a page waits for the client, and then provides what an extension needs", async () => {
  const { page, calls } = await openPage("mPF-1.3.0");
  const isLoading = () => page.evaluate(() => document.documentElement.classList.contains("is-loading"));
  // Nothing has been launched yet, so this shows that the page waits for the client by itself.
  expect(await isLoading()).toBe(true);

  const request = await launch(page, { inlineCss: "body { color: rgb(1, 2, 3) }" });
  expect(request.url()).toMatch(/\/services\/clientInfo\/init\?qeb_server=A$/);
  // The msid comes from the context, and the fsid is the last argument that launch gives to the
  // page. The page adds it to the posted XML, whereas the stored copy below must equal the context
  // without it.
  expect(request.postData()).toContain('msid="session-1" fsid="launch-1"');
  const state = await page.evaluate(() => ({
    stored: sessionStorage.getItem("zintx.xml"),
    address: window.zintx.serviceUrl("accounts"),
    colour: getComputedStyle(document.body).color,
  }));
  expect(state).toEqual({
    stored: context,
    address: "/services/clientInfo/accounts?qeb_server=A",
    colour: "rgb(1, 2, 3)",
  });
  // The event and its argument reach the bridge as one text, joined by a comma. A missing argument
  // is written out as "undefined".
  expect(await calls("fireEvent")).toEqual([["zintApp:activity,undefined"]]);
});

test("scripts run in order, each after the previous one is loaded", async () => {
  const { page } = await openPage("mPF-1.3.0");
  // The scripts push to a global named order, so it must exist before the launch.
  await page.evaluate(() => Object.assign(window, { order: [] }));
  let wasFirstReady: boolean | undefined;
  await page.route("**/*.extension.js", async (route) => {
    // Cuts the leading slash and the ending from the path: "/first.extension.js" becomes "first".
    const name = new URL(route.request().url()).pathname.slice(1, -".extension.js".length);
    if (name === "second") {
      // Asks the page at the moment when the second script is requested. The first script sets
      // isReady 80 ms after it has run, so the answer is true only if the page held this request
      // back until the verification succeeded.
      wasFirstReady = await page.evaluate("first.isReady");
      // The second script arrives late. It has no verification, so the third one is requested meanwhile.
      await new Promise((resolve) => setTimeout(resolve, 150));
    }
    // The first script creates its object at once but is ready later, which separates "loaded"
    // from "verified". The others just report their name.
    const code = name === "first" ? "first = {}; setTimeout(() => { first.isReady = true }, 80);" : "";
    await route.fulfill({ contentType: "text/javascript", body: `${code} order.push("${name}")` });
  });
  await launch(page, {
    pageFragments: ["<script>order.push('fragment')</script>"],
    inlineJavaScript: "order.push('inline')",
    remoteJavaScript: [
      { source: "/first.extension.js", loadVerificationJs: "first.isReady" },
      { source: "/second.extension.js" },
      { source: "/third.extension.js", loadVerificationJs: "neverTrue" },
    ],
  });
  // The loading state may end before the last script has run, so the test waits for five entries.
  // The third script's verification names a variable that the test defines nowhere, and its entry
  // is still expected.
  await page.waitForFunction(() => (window as unknown as { order: string[] }).order.length === 5);
  const order = await page.evaluate(() => (window as unknown as { order: string[] }).order);
  expect(order).toEqual(["fragment", "inline", "first", "second", "third"]);
  expect(wasFirstReady).toBe(true);
});

test("a script error is shown with the host's text", async () => {
  const { page, calls } = await openPage("mPF-1.3.0");
  const template = "{SERVICEID}#{URLHASH}: {MESSAGE} in line {LINENUM}";
  await launch(page, { inlineJavaScript: "\nthrow new Error('costs $& more')" }, template);
  expect(await calls("showError")).toEqual([["clientInfo#: Uncaught Error: costs $& more in line 2"]]);
});

test.each(["mPF-1.2.0", "mPF-1.3.0", "mPF-1.4.1", "mPF-1.4.5"])(
  "on page %s going back shows the previous page",
  async (version) => {
    const { page } = await openPage(version);
    // Both pages are in the document from the start, so changePage moves between fragments by
    // their ids and loads nothing further.
    await launch(page, {
      pageFragments: ["first", "second"].map((id) => `<div data-role="page" id="${id}">${id}</div>`),
    });
    const state = () =>
      page.evaluate(() => ({
        shown: document.querySelector(".active-page")?.id,
        canGoBack: window.launch.canGoBack(),
      }));
    const change = (id: string) =>
      page.evaluate((address) => {
        (window.$ as DomLibrary & { mobile: { changePage(address: string): void } }).mobile.changePage(
          address,
        );
      }, `#${id}`);
    await change("first");
    await page.locator("#first").waitFor();
    expect(await state()).toEqual({ shown: "first", canGoBack: false });
    await change("second");
    await page.locator("#second").waitFor();
    expect(await state()).toEqual({ shown: "second", canGoBack: true });
    await page.evaluate(() => window.$.mobile.back());
    await page.locator("#first").waitFor();
    // Going back must also take the second page off the history. If it counted as one more visit,
    // canGoBack would still be true here.
    expect(await state()).toEqual({ shown: "first", canGoBack: false });
  },
);

test("on page mPF-1.4.5 the back button moves through the extension's pages", async () => {
  const { page } = await openPage("mPF-1.4.5");
  const steps = await page.evaluate(() => {
    let steps = 0;
    // Replaces the library's back with a counter. It is read in the same evaluate call, so
    // history.go has to call back synchronously to be counted: go(2) adds nothing and go(-3) adds
    // three.
    window.$.mobile.back = () => steps++;
    history.go(2);
    history.go(-3);
    return steps;
  });
  expect(steps).toBe(3);
});

test("on page mPF-1.4.1 an error is shown when it is created, and can still be caught", async () => {
  const { page, calls } = await openPage("mPF-1.4.1");
  const caught = await page.evaluate(() => {
    // The class is declared inside the page, so it extends the Error that the page provides at
    // that time. The instanceof checks show that subclasses keep their identity.
    class TransferError extends Error {}
    try {
      throw new TransferError("no account");
    } catch (error) {
      return [error instanceof TransferError, error instanceof Error, (error as Error).message];
    }
  });
  expect(caught).toEqual([true, true, "no account"]);
  expect(await calls("showError")).toEqual([["no account"]]);
});

test("an error ends the loading ring, wherever the app shows it", async () => {
  const { page, calls } = await openPage("mPF-1.3.0");
  // No extension has been launched, so showError itself has to end the loading state.
  await page.evaluate(() => window.zintx.showError("Forbidden"));
  expect(await calls("showError")).toEqual([["Forbidden"]]);
  await page.waitForFunction(() => !document.documentElement.classList.contains("is-loading"));

  const { page: other } = await openPage("mPF-1.3.0");
  // A number is no valid list of fragments. There is no expect, because launch returns only when
  // is-loading is gone, and times out otherwise.
  await launch(other, { pageFragments: 7 } as unknown as ExtensionContent);
});

test("the bridge passes on exactly the given arguments", async () => {
  const { page, calls } = await openPage("mPF-1.3.0");
  await page.evaluate(() => {
    const { zintx } = window;
    zintx.fireEvent("refresh", "x");
    // The options stay in the page: the bridge gets the text alone.
    zintx.showError("Sorry", { backgroundColor: "white", error_javascript: "" });
    zintx.setActionButton("Save", "save");
    // Without arguments the bridge must get none either, so [] is expected rather than two
    // undefined values.
    zintx.setActionButton();
    zintx.openURL("https://bank.example/");
  });
  expect(await calls("fireEvent")).toEqual([["refresh,x"]]);
  expect(await calls("showError")).toEqual([["Sorry"]]);
  expect(await calls("setActionButton")).toEqual([["Save", "save"], []]);
  expect(await calls("openURL")).toEqual([["{url :https://bank.example/}"]]);
});
