/*
 * Makes sure that on a site which never reloads, one customer sees nothing of the customer before.
 * `openSite` serves a small bank page and plays the server: each reply contains the name found in
 * the request's headers, so a text on the screen reveals whose data it is. Replies can be held
 * back and released after the next customer has signed in, which is when a mix-up is most likely.
 * The tests change customers while widgets, reports, tokens or history entries of the first are
 * still around.
 */
import type { Page } from "playwright";
import { expect, test } from "vitest";
import { recordErrors, useHost } from "./host";
import { storyOf } from "./story-page";

const host = useHost();

/**
 * The page loads them in this order, and the last test adds the same ones a second time.
 */
const scripts = ["quorvane-api", "quorvane-widgets", "event-delegate"].map((name) => `${name}.js`);

/** The site of a bank, on which customers sign in one after the other without loading it again. */
const site = `<!doctype html><link rel="stylesheet" href="quorvane.css">
  <h1>Bank</h1><main></main><aside></aside>${scripts.map((name) => `<script src="${name}"></script>`).join("")}`;

/** The ways in which banks say who the customer is. */
const identities: Record<string, (name: string) => object> = {
  userId: (userId) => ({ userId, jwt: userId }),
  header: (customer) => ({ requestHeaders: { customer } }),
  token: (jwt) => ({ jwt }),
};

async function openSite(identity = "userId") {
  const page = await host.newPage();
  await page.route("**/site.html", (route) => route.fulfill({ body: site, contentType: "text/html" }));
  /** The requests, each with the customer in whose name it was sent. */
  const requests: string[] = [];
  const held: { type: string; answer(): Promise<void> }[] = [];
  const heldTypes = new Set<string>();
  await page.route("**/execute", async (route) => {
    const { authtoken, customer, authorization } = await route.request().allHeaders();
    // The header with the name depends on the identity in use, so the first one present is taken.
    const name = authtoken ?? customer ?? authorization?.replace("Bearer ", "");
    const { type } = route.request().postDataJSON();
    // The page also reports failures, without a type.
    if (type) requests.push(`${name}: ${type}`);
    // Saving a budget always fails here, so that there is an error message which could wrongly
    // appear for the next customer.
    const isRefused = type === "setBudgetSettings";
    const insights = [{ id: "month", text: `The month of ${name}` }];
    const budgetKeyDisplayName = `Food of ${name}`;
    const state = { isBudgeted: true, budgetActivation: true, budgetAmount: 100 };
    const budgets = [{ budgetKey: "food", budgetKeyDisplayName, ...state }];
    // One body serves all types of request: inbox, budgets and story each find their own fields in
    // it. The name is fixed when the request arrives, so a held reply still belongs to the
    // customer who asked.
    const json = { ok: !isRefused, insights, budgets, ...storyOf(`The story of ${name}`) };
    const answer = () => route.fulfill({ json });
    if (heldTypes.has(type)) held.push({ type, answer });
    else await answer();
  });
  await page.goto("/primary/site.html");
  return {
    page,
    requests,
    // Later entries replace earlier ones: the config can override the default element "main" as
    // well as the fields of the identity.
    start: (name: string, config: object) =>
      page.evaluate((given) => Object(window).quorvane.startWidget(given), {
        ...{ deviceType: "web", lang: "en", pserverUrl: "/execute", el: "main" },
        ...identities[identity]?.(name),
        ...config,
      }),
    hold: (type: string) => heldTypes.add(type),
    async release(type: string) {
      // The type is freed first, so that requests from now on are answered at once. The poll then
      // waits for at least one held request, because without it a release that comes too early
      // would answer nothing.
      heldTypes.delete(type);
      await expect.poll(() => held.filter((request) => request.type === type)).not.toEqual([]);
      await Promise.all(held.filter((request) => request.type === type).map(({ answer }) => answer()));
    },
  };
}

const inbox = { widgetType: "teaser-widget" };
const story = { widgetType: "story-widget", insightId: "month" };
const budgets = { widgetType: "manage-budgets" };
const textOf = (page: Page) => page.locator("body").innerText();

/** Waits for what has arrived to be drawn. */
const settle = (page: Page) => page.evaluate("new Promise((resolve) => setTimeout(resolve, 300))");

test.each(Object.keys(identities))(
  "the next customer, known by another %s, finds nothing of the one before, who gets her last report",
  async (identity) => {
    const { page, requests, start, hold, release } = await openSite(identity);
    await start("anna", { ...story, el: "aside" });
    await page.getByText("The story of anna").waitFor();
    await start("anna", budgets);
    // Held from here on, the refusal for anna arrives only after ben has started.
    hold("setBudgetSettings");
    await page.locator(".quorv-budget-amount").fill("300");
    await page.keyboard.press("Enter");
    await expect.poll(() => requests).toContain("anna: setBudgetSettings");
    // This event is still waiting when the customer changes. It has to be sent then, in anna's
    // name and before ben's first request.
    await page.evaluate(
      `quorvane.notifyEvent({ eventMessage: { type: "sendEvents", eventInfo: { type: "Quiz" } } })`,
    );
    // Empties the list in place, because the route handler keeps adding to this same array.
    requests.length = 0;
    await start("ben", inbox);
    await page.getByText("The month of ben").waitFor();
    await release("setBudgetSettings");
    await settle(page);
    expect(requests).toEqual(["anna: sendEvents", "ben: getInboxInsights"]);
    expect(await textOf(page)).not.toMatch(/anna|wasn't saved/);
  },
);

test("a renewed token is still the same customer's, and leaves other widgets on the page", async () => {
  const { page, start } = await openSite();
  // A new number changes the token's text but neither `sub` nor `bank`, so 1 and 2 are the same
  // customer. The Hebrew letters in `jti` require that the claims are read as UTF-8 after the
  // Base64 step.
  const token = (sub: string, number: number, bank = "a") => {
    const claims = { sub, iat: number, jti: `שלום${number}`, bank };
    return `e30.${Buffer.from(JSON.stringify(claims)).toString("base64url")}.x${number}`;
  };
  const startWith = (jwt: string, el: string) => start("", { ...inbox, userId: "", jwt, el });
  await startWith(token("anna", 1), "aside");
  await startWith(token("anna", 2), "main");
  await expect.poll(() => page.locator(".quorv-teaser-template").count()).toBe(2);
  // Another customer may have the same number at another bank.
  await startWith(token("anna", 3, "b"), "main");
  // Same `sub`, other bank: this counts as a new customer, so both earlier inboxes go and only the
  // new one in "main" remains, from 2 to 1.
  await expect.poll(() => page.locator(".quorv-teaser-template").count()).toBe(1);
  // Here the customer's name stands before a token that may be the same for all.
  await startWith(`ben:${token("anna", 4, "b")}`, "aside");
  await expect.poll(() => page.locator("main .quorv-teaser-template").count()).toBe(0);
});

test("a story that arrives after the next customer has signed in does not open", async () => {
  const { page, start, hold, release } = await openSite();
  await start("anna", { ...inbox, isPayload: true });
  // Held only now, so that the inbox has opened and just the story's reply is late.
  hold("getInsightDetails");
  await page.getByText("The month of anna").click();
  await start("ben", inbox);
  await page.getByText("The month of ben").waitFor();
  await release("getInsightDetails");
  await settle(page);
  expect(await textOf(page)).toContain("The month of ben");
});

test("closing a story leads the next customer to his own insights, and Back does too", async () => {
  const { page, start } = await openSite();
  // Both ways out are tried in one page. Ben's story opens directly, after anna went from her
  // inbox to her story, so the way back must not lead to her inbox but to one loaded for him.
  for (const close of [() => page.locator(".pstory-title-close").click(), () => page.goBack()]) {
    await start("anna", inbox);
    await page.getByText("The month of anna").click();
    await page.getByText("The story of anna").waitFor();
    await start("ben", story);
    await page.getByText("The story of ben").waitFor();
    await close();
    await page.getByText("The month of ben").waitFor();
  }
});

test.each(["replaceWith", "replaceChildren"])(
  "Back leaves a site as it is whose menu has removed the widgets with `%s`",
  async (operation) => {
    const { page, start } = await openSite();
    await start("anna", inbox);
    await page.getByText("The month of anna").click();
    await page.getByText("The story of anna").waitFor();
    // `replaceWith` takes away the main element itself, while `replaceChildren` keeps it and
    // changes its content. In both cases Back must not draw the inbox again over "Your accounts".
    await page.evaluate(`document.querySelector("main").${operation}("Your accounts")`);
    await page.goBack();
    await settle(page);
    expect(await textOf(page)).toMatch(/^Bank\s+Your accounts$/);
  },
);

test("scripts that a site adds again change nothing", async () => {
  const { page, start, requests } = await openSite();
  const errors = recordErrors(page);
  await start("anna", inbox);
  // The scripts run a second time while the inbox is open. If that added another set of listeners,
  // the click below would request the story twice.
  for (const url of scripts) await page.addScriptTag({ url });
  await page.getByText("The month of anna").click();
  await page.getByText("The story of anna").waitFor();
  await page.goBack();
  await page.getByText("The month of anna").waitFor();
  expect(requests.filter((request) => request === "anna: getInsightDetails")).toHaveLength(1);
  expect(errors).toEqual([]);
});
