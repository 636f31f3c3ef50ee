/*
 * Plays the bank's demo pages as a customer would: signing in, changing settings and language,
 * opening stories, going back and correcting a payment. The tests watch the page itself, the
 * requests that it sends and the message boxes that it opens. Recorders return a list that keeps
 * growing, so they have to be set up before the step that they observe. Where no button is at
 * hand, a test calls the page's global quorvane object directly.
 */
import type { Page } from "playwright";
import { expect, test } from "vitest";
import { findCard, phone, recordRequests, useHost } from "./host";

const host = useHost();

/** All pages of the app that buttons of the samples open. */
const samples = import.meta.glob<string>("../../samples/insights/*.json", {
  eager: true,
  query: "?raw",
  import: "default",
});
/**
 * Filled once, when the module loads, and read by the test that tries every target.
 */
const targets = new Set<string>();
for (const text of Object.values(samples)) {
  // The reviver serves as a walk through the whole tree: JSON.parse calls it for each key at any
  // depth. It returns each value unchanged, since returning nothing would delete it.
  JSON.parse(text, (key, value) => {
    if (key === "navigateTarget") targets.add(value);
    // Such a button names its pages as options, so options with the ids "a" and "b" add both. The
    // value can be null, hence the optional access.
    if (value?.buttonType === "navigateTo") for (const { id } of value.options) targets.add(id);
    return value;
  });
}
// Budgets have a screen of their own in the browser, which other tests here open. The test that
// expects a note for each target must not include them.
targets.delete("manageBudget");

/** Records the message boxes of the page, and confirms each. */
function recordAlerts(page: Page) {
  // The caller gets this same array, and sees later messages in it without asking again.
  const alerts: string[] = [];
  page.on("dialog", (dialog) => {
    alerts.push(dialog.message());
    // With a listener in place, Playwright no longer closes dialogs itself. An open one would
    // block the page, and the click that caused it.
    dialog.accept();
  });
  return alerts;
}

/** Clicks a link, and waits for the next page. */
async function follow(page: Page, name: string, address: string) {
  // Without the exact match, "advanced" would also fit the longer name of the link that closes the
  // settings.
  await page.getByRole("link", { name, exact: true }).click();
  await page.waitForURL(`**/${address}.html`);
}

/**
 * These two work as a pair: the first needs the sign-in page to be open, the second the settings
 * page.
 */
const openSettings = (page: Page) => follow(page, "advanced", "advanced-settings");
const closeSettings = (page: Page) =>
  follow(page, "close advanced settings button, tap to close advanced settings", "sign-in");

test("a customer signs in with the settings of the tab and sees the insights", async () => {
  const page = await host.newPage();
  const alerts = recordAlerts(page);
  await page.goto("/demo/sign-in.html");

  await openSettings(page);
  await page.getByLabel("ctxId").fill("agent");
  await page.getByLabel("Brand color").fill("#004488");
  await page.getByLabel("Brand color").fill("");
  await closeSettings(page);

  await page.getByLabel("USER").fill("");
  await page.getByRole("button", { name: "Sign In" }).click();
  expect(alerts).toEqual(["Please fill out all inputs"]);

  // Recording starts after the refused attempt, so the list below holds just the requests of the
  // sign-in that succeeds.
  const requests = recordRequests(page);
  // The space and the ampersand show that the name is passed on whole. Put into an address without
  // encoding, it would end at the ampersand.
  await page.getByLabel("USER").fill("Anna & Co");
  await page.getByRole("button", { name: "Sign In" }).click();
  await page.getByText("You spent more on groceries").waitFor();
  // Exactly two requests, in this order. The ctxId was entered on another page, so it proves that
  // the settings were carried over.
  expect(requests).toMatchObject([
    { type: "generateInsights", userId: "Anna & Co", ctxId: "agent" },
    { type: "getInboxInsights", ctxId: "agent" },
  ]);
  expect(await page.evaluate("quorvane.config.enableTransactionModal")).toBe(true);
});

test("the bank's page is in Hebrew, also after a failure, shows a note for pages that only its app can open, and begins weeks with Sunday", async () => {
  const page = await host.newPage();
  await page.goto("/demo/sign-in.html");
  await page.getByLabel("Language").selectOption("עברית");
  // Makes the first loading fail, so that the failure message can be checked. The route is removed
  // again before the button for another try is clicked.
  await page.route("**/quorvane/execute", (route) => route.abort());
  await page.getByRole("button", { name: "Sign In" }).click();
  await page.getByText("לא הצלחנו להכין את התובנות").waitFor();
  await page.unroute("**/quorvane/execute");
  await page.getByRole("button", { name: "ניסיון נוסף" }).click();
  await page.getByRole("tab", { name: "כל התובנות" }).waitFor();
  expect(await page.title()).toBe("תובנות");
  await page.getByRole("button", { name: "הגדרות" }).first().click();
  await page.getByRole("dialog").getByText("הגדרות התובנות").waitFor();
  await page.getByRole("button", { name: "סגירה", exact: true }).click();
  // The click that follows is on the page below, which an open dialog would cover.
  await page.getByRole("dialog").waitFor({ state: "detached" });

  await page.getByText("נשאר חשבון אחד לתשלום במאי").click();
  const firstDay = page.locator(".quorv-calendar-week-day").first();
  expect(await firstDay.getAttribute("title")).toBe("ראשון");
});

test("Back closes the note about a page of the app, and then the story below it", async () => {
  const page = await host.newPage(phone);
  await page.goto("/");
  await page.getByText("You spent more on groceries").tap();
  const story = page.getByText("By the 18th you usually spend");
  await story.waitFor();
  const openNote = () =>
    page.evaluate('quorvane.getJSBridge().navigateToPage({ data: { navigateTarget: "payments" } })');
  // It leaves the page only when the browser has gone back too.
  const note = page.locator(".bank-note");
  // Closes the note once with the browser's Back and once with its own button. Both ways have to
  // leave the story visible.
  for (const close of [() => page.goBack(), () => page.getByRole("button", { name: "Close" }).last().tap()]) {
    await openNote();
    await note.waitFor();
    await close();
    await note.waitFor({ state: "detached" });
    expect(await story.isVisible()).toBe(true);
  }
  // This also checks the history: if closing a note with its button had left an entry behind, this
  // step back would use up that entry, and the story would stay open.
  await page.goBack();
  await story.waitFor({ state: "detached" });
});

test("every button of the samples has an effect", async () => {
  const page = await host.newPage();
  await page.goto("/");
  await page.getByText("You spent more on groceries").waitFor();
  // Runs inside the page, and keeps the names for which no note was open right after the call. The
  // targets are passed as an array, because a Set would not arrive with its contents.
  const unanswered = await page.evaluate(
    (names) =>
      names.filter((navigateTarget) => {
        // Object(window) is the same window, but typed as any, so the global needs no declaration.
        Object(window).quorvane.getJSBridge().navigateToPage({ data: { navigateTarget } });
        const note = document.querySelector("dialog[open]");
        // Removed before the next name is tried. Otherwise one note would count as the answer to
        // all names after it.
        note?.remove();
        return !note;
      }),
    [...targets],
  );
  expect(unanswered).toEqual([]);
  // With no targets found, the list of unanswered ones would be empty too, and the test would
  // prove nothing.
  expect(targets.size).toBeGreaterThan(5);
});

test("the labels for screen readers contain no English word in Hebrew", async () => {
  const page = await host.newPage();
  await page.goto("/");
  // The first visit ends at an address that contains the language, and the second one uses that
  // address with the language changed.
  await page.goto(page.url().replace("lang=en", "lang=he"));
  await page.getByText("הוצאת יותר בסופר").click();
  await page.getByRole("link", { name: "לתקציבים שלך" }).waitFor();
  const labels = await page
    .locator("[aria-label]")
    .evaluateAll((elements) => elements.map(({ ariaLabel }) => ariaLabel));
  // Makes sure that there are labels to judge, as the filter below also gives an empty list for a
  // page without any.
  expect(labels.length).toBeGreaterThan(20);
  expect(labels.filter((label) => /[a-z]/i.test(label ?? ""))).toEqual([]);
});

test("the bank shows a back button above the budgets", async () => {
  const page = await host.newPage();
  await page.goto("/");
  await page.goto(page.url().replace("sample-customer", "reader"));
  await page.getByRole("link", { name: "See your budgets" }).click();
  await page.getByText("Add More Budgets").waitFor();
  const back = page.getByRole("button", { name: "Back to insights" });
  await back.click();
  await page.getByRole("tab", { name: "Highlighted" }).waitFor();
  expect(await back.count()).toBe(0);
});

test("a colour that was entered stays when its field is emptied, until the form is reset", async () => {
  const page = await host.newPage();
  const color = page.getByLabel("Alert color");
  // Leaves the settings and comes back, so the value that is read was restored by a newly loaded
  // page and is not just what the field still held. It has to be called while the settings are
  // open.
  const reopen = async () => {
    await closeSettings(page);
    await openSettings(page);
    return color.inputValue();
  };
  await page.goto("/demo/advanced-settings.html");
  await color.fill("#aa0000");
  // Leaving the field completes the entry, before the field is emptied in a second step.
  await color.blur();
  await color.fill("");
  expect(await reopen()).toBe("#aa0000");
  await page.getByRole("button", { name: "Reset" }).click();
  expect(await reopen()).toBe("");
});

test("the sample page requests its data, opens a tapped teaser over the list, and then the budgets", async () => {
  const page = await host.newPage();
  const requests = recordRequests(page);
  const alerts = recordAlerts(page);
  const story = page.getByRole("dialog");
  await page.goto("/demo/sample.html");
  await page.getByLabel("Payload").check();
  await page.getByRole("button", { name: "Sign In" }).click();
  await page.getByText("You spent more on groceries").waitFor();
  expect(requests).toMatchObject([{ type: "getInboxInsights", deviceType: "web", ctxId: "dashboard" }]);

  // Sent as an event in place of a real tap on a teaser.
  const tap = { eventType: "teaserClick", insightId: "salary", instanceId: "salary-2026-05" };
  await page.evaluate((event) => Object(window).quorvane.sendWidgetEvent(null, event), tap);
  await story.waitFor();
  // The second request may not exist yet, and is undefined until then, hence the poll.
  await expect.poll(() => requests[1]).toMatchObject({ type: "getInsightDetails", insightId: "salary" });

  const data = {
    actionType: "externalNavigation",
    navigateTarget: "manageBudget",
    payload: { trend: "major" },
  };
  await page.evaluate((event) => Object(window).quorvane.sendWidgetEvent(null, event), { data });
  await story.waitFor({ state: "hidden" });
  // Just one message box, compared only by its beginning, so the parameters after the brace are
  // not checked here.
  expect(alerts).toEqual([expect.stringMatching(/^Navigate to manageBudget PARAMS {/)]);
  await expect.poll(() => requests.map(({ type }) => type)).toContain("getBudgetsCategories");
});

test("the script for rich teasers requests new ones, and shows a message if that fails", async () => {
  const page = await host.newPage();
  const requests = recordRequests(page);
  const alerts = recordAlerts(page);
  // A page with only the fields, buttons and scripts that this test needs. The scripts' addresses
  // are relative to /demo/, where the page is opened.
  const body = `<input id="userId" value="anna"><input id="isPredefined" type="checkbox">
    <button id="initQuorvaneButton">top</button><button id="inboxQuorvaneButton">all</button>
    <script src="../second/quorvane-api.js"></script><script src="rich-teasers.js"></script>`;
  // Answers the address from the test itself, so no such file has to exist.
  await page.route("**/rich.html", (route) => route.fulfill({ body, contentType: "text/html" }));
  await page.route("**/quorvane/execute", (route) => route.abort());
  await page.goto("/demo/rich.html");
  await page.getByText("all").click();
  await expect.poll(() => alerts).toEqual(["Error"]);
  // The request is recorded although it was aborted. The box isPredefined is unchecked here.
  expect(requests).toMatchObject([{ type: "getInboxInsights", userId: "anna", autoGenerate: true }]);
});

test("a corrected payment is still correct when the story is opened again", async () => {
  const page = await host.newPage(phone);
  // Needed twice, because after the reload the story has to be opened from its card again.
  const openStory = async () => {
    await findCard(page, "two-purchases").getByText("Take a look").click();
    await page.getByRole("button", { name: "May 4–10" }).click();
  };
  const others = page.locator(".quorv-textbox-bx1", { hasText: "Everything else" });

  await page.goto("/demo/sign-in.html");
  await page.getByRole("button", { name: "Sign In" }).click();
  await openStory();
  await expect.poll(() => others.innerText()).toContain("$612.80");
  await page.locator("[data-id=m23]").last().click();
  await page.getByRole("button", { name: /Select to change category/ }).click();
  await page.getByText("Shopping", { exact: true }).click();
  await page.getByRole("button", { name: /Update/ }).click();
  // The corrected payment now counts here: the total rises by $180.55, from $612.80 to $793.35.
  await expect.poll(() => others.innerText()).toContain("$793.35");
  // Waits for the confirmation, as a reload before it could cut off the saving.
  await page.getByText("Saved. Your totals are up to date.").waitFor();

  // Drops what the page's scripts held, so the same total afterwards must come from what was
  // saved.
  await page.reload();
  await openStory();
  await expect.poll(() => others.innerText()).toContain("$793.35");
});
