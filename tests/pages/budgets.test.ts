/*
 * Uses the budgets as a customer would, by touch and by keyboard, in each build, and compares what
 * the page shows with the requests it sends. `openBudgets` is the usual way in: it opens the
 * inbox, taps the card and returns the page with its recorded requests. Tests that save in the web
 * page have a user id of their own, such as "primary, touch", so they don't start from each
 * other's amounts. What differs between the builds comes from `differences`. The last test checks
 * that a closed widget can be collected as garbage.
 */
import type { Page } from "playwright";
import { describe, expect, test } from "vitest";
import { SampleServer } from "../../tools/sample-server.js";
import { openInAndroid } from "./android-app";
import { builds, findCard, phone, recordRequests, useHost, webPage } from "./host";

const host = useHost();

/** The differences between the builds. Cards of the first build don't pass the ids of their insight. */
const differences = {
  primary: { ids: { insightId: "", instanceId: "" }, areIdsSwapped: false, isEmptyInvalid: false },
  second: {
    ids: { insightId: "budgets-2026-05", instanceId: "budgets" },
    areIdsSwapped: true,
    isEmptyInvalid: true,
  },
};

/**
 * A locator searches anew at each use, so it still finds the row after the category has moved to
 * another section. The name must match exactly, or a longer name that contains it would match too.
 */
const row = (page: Page, name: string) =>
  page.locator(".quorv-category-wrapper", { has: page.getByText(name, { exact: true }) });
const readAmount = (page: Page, name: string) => row(page, name).locator(".quorv-placeholder").textContent();
const section = (page: Page, kind: string) => page.locator(`.quorv-${kind}-categories`);

const findOpener = (page: Page) => findCard(page, "budgets").getByText("Manage budgets");

/** Opens the budgets from the card in the inbox that recommends one. */
async function openBudgets(build: string, userId: string) {
  const page = await host.newPage(phone);
  const requests = recordRequests(page);
  await page.goto(webPage(build, { userId }));
  const button = findOpener(page);
  await button.scrollIntoViewIfNeeded();
  // The position before the tap, for the test that expects Back to restore it. The button is
  // scrolled into view first, because the tap would otherwise scroll the page after the
  // measurement.
  const y = Math.round((await button.boundingBox())?.y ?? 0);
  await button.tap();
  await section(page, "recommended").getByText("Entertainment").waitFor();
  return { page, requests, y };
}

describe.each(builds as (keyof typeof differences)[])("the budgets of the %s build", (build) => {
  const { ids, areIdsSwapped, isEmptyInvalid } = differences[build];

  test("are set, changed and stopped by touch, and Back brings the insights", async () => {
    const { page, requests, y } = await openBudgets(build, `${build}, touch`);
    const saved = () =>
      requests.filter(({ type }) => type === "setBudgetSettings").map(({ settings }) => settings);

    await section(page, "recommended").locator(".quorv-budget-amount-button").tap();
    await page.getByText("Add More Budgets").tap();
    await section(page, "subscribed").getByText("Entertainment").waitFor();
    // `toMatchObject` also compares the length of a list, so this proves that just one change was
    // sent so far.
    expect(saved()).toMatchObject([{ budgetKey: "Entertainment", budgetAmount: 100 }]);

    const dining = row(page, "Dining").locator(".quorv-budget-amount");
    await dining.tap();
    // A second tap places the caret, unless it is that of a double tap.
    await page.waitForTimeout(500);
    // After a single tap, typing replaces the amount, as the next test relies on. After this
    // second tap the 0 joins the digits that are there, so 400 becomes $4,000.
    await dining.tap({ position: { x: 85, y: 20 } });
    await page.keyboard.type("0");
    await page.keyboard.press("Enter");
    await expect.poll(() => readAmount(page, "Dining")).toBe("$4,000");
    // On a phone, the focus has no ring.
    expect(await page.locator(":focus").evaluate((row) => getComputedStyle(row).outlineStyle)).toBe("none");

    await page.getByRole("button", { name: "Disable Budget, Dining" }).tap();
    await page.getByRole("button", { name: "Yes" }).tap();
    await section(page, "available").getByText("Dining").waitFor();
    // Requests without events count as an empty list. The reports must come in the order of the
    // actions: started, changed, stopped.
    const reports = requests.flatMap(({ eventsInfoList = [] }) => eventsInfoList as object[]);
    expect(reports).toMatchObject([
      { type: "BudgetCategoryActivation", params: { value: "Entertainment", ...ids } },
      { type: "BudgetAmount", params: { value: "Dining", ...ids } },
      { type: "BudgetCategoryDeActivation", params: { value: "Dining", ...ids } },
    ]);

    await page.goBack();
    // The focus has to return to the card of the budgets. The position is polled after that, since
    // it may settle a moment later.
    await page.locator("[id$='_budgets'] :focus").waitFor();
    await expect
      .poll(() =>
        findOpener(page)
          .boundingBox()
          .then((box) => Math.round(box?.y ?? 0)),
      )
      .toBe(y);
    expect(await page.locator(".quorv-manage-budgets-wrapper").count()).toBe(0);
  });

  test("save what is entered right after another amount, while the server takes its time", async () => {
    const { page, requests } = await openBudgets(build, `${build}, quick`);
    await page.route("**/quorvane/execute", async (route) => {
      // Holds back each request by 300 ms, so the next amounts are typed while earlier ones are
      // still being saved.
      await new Promise((resolve) => setTimeout(resolve, 300));
      await route.continue();
    });
    // Enter is not pressed in this test: moving on to another row has to save the amount.
    await row(page, "Groceries").locator(".quorv-budget-amount").tap();
    await page.keyboard.type("321");
    await row(page, "Transport").locator(".quorv-budget-amount").tap();
    await page.keyboard.type("455");
    await row(page, "Gifts").locator(".quorv-budget-amount-button").tap();
    await page.keyboard.type("33");
    await page.getByRole("button", { name: "Disable Budget, Dining" }).tap();
    await page.getByRole("button", { name: "Yes" }).tap();
    await page.getByRole("button", { name: "Your Budgets Info" }).tap();
    await page.getByRole("button", { name: "Got it!" }).tap();
    await section(page, "available").getByText("Dining").waitFor();
    // Sorted as texts, since the order of the rows doesn't matter here: "$33" comes before "$455",
    // but after "$321".
    expect(
      (await section(page, "subscribed").locator(".quorv-placeholder-amount").allTextContents()).sort(),
    ).toEqual(["$321", "$33", "$455"]);
    // Three amounts and the end of Dining make four requests, so none was lost and none was sent
    // twice.
    expect(requests.filter(({ type }) => type === "setBudgetSettings")).toHaveLength(4);
  });

  test(`report the ids of the insight ${areIdsSwapped ? "swapped" : "as they are"}`, async () => {
    const page = await host.newPage(phone);
    const app = await openInAndroid(page, build);
    // The budgets come with the start, so the app has no request to answer before the amount is
    // entered. The ids "7" and "May" are easy to tell apart when they are swapped.
    const payload = new SampleServer().answer({ type: "getBudgetsCategories" }, "anna");
    await app.start({ widgetType: "manage-budgets", insightId: "7", instanceId: "May", payload });
    await row(page, "Dining").locator(".quorv-budget-amount").fill("300");
    await page.keyboard.press("Enter");
    const [report] = await app.requests("sendEvents");
    const reported = areIdsSwapped
      ? { insightId: "May", instanceId: "7" }
      : { insightId: "7", instanceId: "May" };
    expect(report?.data.eventsInfoList).toMatchObject([{ type: "BudgetAmount", params: reported }]);
  });

  test("are set and stopped by the keyboard alone", async () => {
    const { page } = await openBudgets(build, `${build}, keys`);
    // Screen readers say which screen this is.
    expect(await page.locator(":focus").innerText()).toContain("Your Budgets Info");
    const gifts = row(page, "Gifts");
    // Counts the focused field of this row, so the loop goes on until Tab has reached it.
    while (!(await gifts.locator(".quorv-budget-amount:focus").count())) await page.keyboard.press("Tab");
    await page.keyboard.type("50");
    await page.keyboard.press("Enter");
    await section(page, "subscribed").getByText("Gifts").waitFor();
    // One Tab from where the focus is after the save must lead to the button that stops the
    // budget.
    await page.keyboard.press("Tab");
    await page.keyboard.press("Enter");
    await page.getByRole("dialog").getByText("Gifts").waitFor();
    await page.keyboard.press("Escape");
    expect(await page.getByRole("dialog").count()).toBe(0);
    // This opens the dialog again only if Escape gave the focus back to that button.
    await page.keyboard.press("Enter");
    await page.keyboard.press("Tab");
    await page.keyboard.press("Enter");
    await section(page, "available").getByText("Gifts").waitFor();
  });

  test(`${isEmptyInvalid ? "call" : "do not call"} an emptied field invalid`, async () => {
    const { page } = await openBudgets(build, `${build}, empty`);
    await row(page, "Dining").locator(".quorv-budget-amount").fill("");
    // `isVisible` answers at once, without waiting. The field was only emptied, so the alert must
    // not depend on Enter.
    expect(await row(page, "Dining").getByRole("alert").isVisible()).toBe(isEmptyInvalid);
  });

  test("can be loaded again after a failure, and a refused change can be sent again", async () => {
    const page = await host.newPage(phone);
    // The type of request that fails at the moment. The route reads it anew for each request, so
    // an assignment further down changes what is refused from then on.
    let refused = "getBudgetsCategories";
    await page.route("**/quorvane/execute", (route) => {
      const isRefused = route.request().postDataJSON().type === refused;
      // The two failures differ: loading gets `ok: true` with no budgets in it, while a change
      // gets `ok: false`.
      return isRefused
        ? route.fulfill({ json: { ok: refused === "getBudgetsCategories", budgets: [] } })
        : route.continue();
    });
    await page.goto(webPage(build, { userId: `${build}, refused`, teasersView: "Budgets" }));
    const retry = page.getByRole("button", { name: "Try Again" });
    await retry.waitFor();
    refused = "setBudgetSettings";
    await retry.tap();
    await row(page, "Dining").locator(".quorv-budget-amount").fill("300");
    await page.keyboard.press("Enter");
    await retry.waitFor();
    refused = "";
    // Nothing is typed again, so the $300 below must come from the change that was refused before.
    await retry.tap();
    await expect.poll(() => readAmount(page, "Dining")).toBe("$300");
  });

  test("save an amount when the customer goes back in the middle of it", async () => {
    const { page } = await openBudgets(build, `${build}, back`);
    const amount = row(page, "Dining").locator(".quorv-budget-amount");
    await amount.tap();
    await amount.fill("300");
    // The amount was entered without Enter, so going back is what has to save it.
    await page.goBack();
    await findOpener(page).tap();
    await expect.poll(() => readAmount(page, "Dining")).toBe("$300");

    // If the budgets were opened first, Back leaves the page.
    await page.goto(webPage(build, { userId: `${build}, back`, teasersView: "Budgets" }));
    await row(page, "Dining").locator(".quorv-budget-amount").fill("200");
    // Leaving the page must not lose the amount either: 200 has to be there after the return, in
    // place of the 300 from above.
    await page.goBack();
    await page.goForward();
    await expect.poll(() => readAmount(page, "Dining")).toBe("$200");
  });
});

test("closed widgets are removed from memory", async () => {
  const { page } = await openBudgets("primary", "memory");
  // The handle points to the `WeakRef` and not to the element, so the test itself doesn't keep the
  // widget in memory.
  const closed = await page.evaluateHandle(
    () => new WeakRef(document.querySelector(".quorv-manage-budgets-wrapper") as Element),
  );
  // Closes the budgets, opens a story, closes it and opens the budgets again. Code that holds on
  // to just its latest widget has a newer one by then, so only a lasting reference to the first
  // would fail the test.
  for (const [card, content] of [
    ["You spent more on groceries", ".pstory-dialog-frame"],
    ["Manage budgets", ".quorv-manage-budgets-wrapper"],
  ] as const) {
    await page.goBack();
    await page.getByText(card).first().tap();
    await page.locator(content).first().waitFor();
  }
  const memory = await page.context().newCDPSession(page);
  // Without a forced collection, the element could stay in memory for a while even if nothing
  // refers to it.
  await memory.send("HeapProfiler.collectGarbage");
  expect(await closed.evaluate((ref) => ref.deref() === undefined)).toBe(true);
});
