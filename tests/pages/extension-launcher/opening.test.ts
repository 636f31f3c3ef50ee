/*
 * Follows links in the sample host's page and checks what its web view, an iframe, then shows.
 * openHost starts to record the init requests before a link is followed, so a test can compare
 * which extensions were started, how often and with which context. The visible text proves that an
 * extension has arrived, and the recorded list proves that no other one was started along the way.
 */
import type { Page } from "playwright";
import { expect, test } from "vitest";
import { useHost } from "../host";

const host = useHost();

/** Opens the host page, and records the requests of its web view to the extension service. */
async function openHost() {
  const page = await host.newPage();
  await page.goto("/extensions/host.html");
  const inits: (string | null)[] = [];
  // Playwright reports requests of iframes on the page as well, so this listener hears those of
  // the web view.
  page.on("request", (request) => {
    if (request.url().includes("/init?")) inits.push(request.postData());
  });
  return { page, inits, webView: page.frameLocator("#web-view") };
}

/**
 * The match is exact because Playwright otherwise accepts a part of the name, in any case.
 */
const follow = (page: Page, link: string) => page.getByRole("link", { name: link, exact: true }).click();

/**
 * Reloads the frame alone. The host page keeps its state, and has to supply the context again.
 */
const reloadWebView = (page: Page) =>
  page.locator("#web-view").evaluate((frame) => {
    (frame as HTMLIFrameElement).contentWindow?.location.reload();
  });

test("a link opens an extension below the app's bar, and a reload opens it again", async () => {
  const { page, inits, webView } = await openHost();
  await follow(page, "My details");
  await webView.getByText("Dana Levi").waitFor();
  await page.getByRole("heading", { name: "My details" }).waitFor();

  await reloadWebView(page);
  await webView.getByText("Dana Levi").waitFor();
  // The customer's name may still be there from before the reload, so the second request is what
  // proves that the extension was opened again.
  await expect.poll(() => inits).toHaveLength(2);
  expect(inits[0]).toMatch(/<app region="left &quot;drawer&quot;".* fsid="clientInfo-\d+"/);
  // The same fsid is expected too, so a reload repeats the launch instead of making a new one.
  expect(inits[1]).toBe(inits[0]);

  await webView.getByRole("link", { name: "Address" }).click();
  await webView.getByText("12 Harbour Street").waitFor();
  await page.getByRole("button", { name: "Save" }).click();
  await page.getByRole("heading", { name: "Saved" }).waitFor();
  // The host's log must contain neither the session nor the customer's name.
  expect(await page.locator("#log").textContent()).not.toMatch(/session-of-dana|Dana Levi/);
});

test("opening another extension in the same web view does not start the previous one again", async () => {
  const { page, inits, webView } = await openHost();
  await follow(page, "My details");
  await webView.getByText("Dana Levi").waitFor();
  await follow(page, "Out of order");
  await webView.getByText("Internal Server Error").waitFor();
  // Takes the part of the fsid before the hyphen, such as "clientInfo" from "clientInfo-12". Two
  // entries mean that the first extension was not requested again.
  expect(inits.map((context) => /fsid="(\w+)-/.exec(context ?? "")?.[1])).toEqual([
    "clientInfo",
    "outOfOrder",
  ]);
});

test("if a service refuses the customer, the web view shows the reason, and no earlier extension", async () => {
  const { page, inits, webView } = await openHost();
  await follow(page, "My details");
  await webView.getByText("Dana Levi").waitFor();
  await follow(page, "Closed to this customer");
  await webView.getByText("Forbidden response from ZintX service. Cannot continue").waitFor();

  await reloadWebView(page);
  // Waits for the third message, so that the reload has been handled before requests are counted.
  // The s flag lets the dot match line breaks between the messages.
  await expect.poll(() => page.locator("#log").textContent()).toMatch(/(init complete!.*){3}/s);
  expect(inits).toHaveLength(1);
});

test("an extension that is the reply to a posted form replaces the page", async () => {
  const { page, webView } = await openHost();
  await follow(page, "Form");
  await webView.getByText("We know who you are.").waitFor();
});
