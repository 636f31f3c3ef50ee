/*
 * Checks the insights list and its stories in the layouts Feed, InboxAndStory and Carousel, as a
 * customer with a finger, mouse or keyboard meets them. Tests load a page from the host, with the
 * view and the user in its address, and then act on cards found by text or through cardOf.
 * openWide gives the wide layout after its first story has appeared, so later steps start from a
 * settled page. Many assertions poll, because a story replaces the one before it in the same place
 * and the old title can still be there for a moment.
 */
import type { Page } from "playwright";
import { expect, test } from "vitest";
import { builds, phone, recordRequests, useHost, webPage } from "./host";
import { storyOf } from "./story-page";

const host = useHost();

/** Moves a finger over the page, in small steps as a customer does. */
async function swipe(page: Page, from: [x: number, y: number], to: [x: number, y: number]) {
  // Touches are sent through Chromium's DevTools protocol, so the browser itself decides whether
  // they scroll the page, as it does for a real finger.
  const devtools = await page.context().newCDPSession(page);
  const touch = (type: "touchStart" | "touchMove" | "touchEnd", ...touchPoints: { x: number; y: number }[]) =>
    devtools.send("Input.dispatchTouchEvent", { type, touchPoints });
  await touch("touchStart", { x: from[0], y: from[1] });
  for (let step = 1; step <= 10; step++) {
    // Moves each axis by tenths of the way. From [300, 250] to [290, 100], step 5 is at [295, 175]
    // and step 10 at the target.
    const [x, y] = from.map((start, axis) => start + (((to[axis] ?? 0) - start) * step) / 10) as typeof from;
    await touch("touchMove", { x, y });
    // The pause spreads the movement over at least 160 ms, so the page sees a swipe and not one
    // jump.
    await page.waitForTimeout(16);
  }
  await touch("touchEnd");
}

test.each(builds)("in the %s build Hebrew is written from right to left", async (build) => {
  const page = await host.newPage(phone);
  await page.goto(webPage(build, { lang: "he" }));
  const directionOf = (text: string) =>
    page
      .getByText(text)
      .first()
      .evaluate((element) => getComputedStyle(element).direction);
  const insight = "הוצאת יותר בסופר";
  expect(await directionOf(insight)).toBe("rtl");
  await page.getByText(insight).tap();
  expect(await directionOf("קניות בסופר במאי")).toBe("rtl");
  expect(await directionOf("עדיין בתקציב")).toBe("rtl");
  const closeButton = await page.getByRole("button", { name: "back" }).boundingBox();
  // In a layout from right to left the button belongs in the right half of the screen.
  expect(closeButton?.x).toBeGreaterThan(phone.viewport.width / 2);
});

test.each([
  ["Feed", phone],
  ["InboxAndStory", { viewport: { width: 1200, height: 800 } }],
])("in the %s the story shows the budget that was tapped on its card", async (teasersView, device) => {
  const page = await host.newPage(device);
  // Only the request for the story is answered here, and the list still comes from the server. The
  // title has a placeholder, so "dining" can appear in it only if the page fills in the category
  // of the tapped card.
  await page.route("**/quorvane/execute", (route) => {
    const isStory = route.request().postDataJSON().type === "getInsightDetails";
    return isStory
      ? route.fulfill({ json: { ok: true, ...storyOf("Your budget for {{category}}") } })
      : route.continue();
  });
  await page.goto(webPage("primary", { teasersView, userId: "reader" }));
  await page.getByRole("button", { name: "Dining, $56 left" }).click();
  await page.getByText("Your budget for dining").waitFor();
});

test("on a wide screen nothing moves while the inbox and its first story load", async () => {
  const page = await host.newPage({ viewport: { width: 1200, height: 800 } });
  await page.goto(webPage("primary", { teasersView: "InboxAndStory", userId: "reader" }));
  await page.getByText("Still on budget").waitFor();
  // buffered: true also delivers shifts from before the observer existed, which are the ones from
  // loading. The first call to resolve wins: either the sum of the delivered shifts, or 0 after
  // 500 ms if there were none, since the observer is not called then.
  const readMoved = () =>
    new Promise<number>((resolve) => {
      new PerformanceObserver((shifts) => {
        resolve(shifts.getEntries().reduce((sum, shift) => sum + Number(Object(shift).value), 0));
      }).observe({ type: "layout-shift", buffered: true });
      setTimeout(resolve, 500, 0);
    });
  // The digits of an amount that counts up are not equally wide.
  expect(await page.evaluate(readMoved)).toBeLessThan(0.0005);
});

/** The inbox with its first story beside it. */
async function openWide() {
  const page = await host.newPage({ viewport: { width: 1200, height: 800 } });
  await page.goto(webPage("primary", { teasersView: "InboxAndStory", userId: "reader" }));
  const story = page.locator("#quorvane-story");
  const title = story.locator(".pstory-title-text");
  // The first story opens without a click, and the tests below rely on it being there.
  await title.waitFor();
  return { page, story, title };
}

test("on a wide screen stories open beside the inbox", async () => {
  const { page, story, title } = await openWide();
  const marked = page.locator(".quorv-teaser-template.quorv-selected");
  // The title element exists before its text is final, hence the poll. The marked card can be read
  // directly afterwards.
  await expect.poll(() => title.innerText()).toContain("Groceries");
  expect(await marked.innerText()).toContain("You spent more on groceries");
  await page.getByText("Payday is in two weeks").click();
  await expect.poll(() => title.innerText()).toContain("payday");
  await page.getByText("See the bill").click();
  // The first letter is left out so that the check doesn't depend on its case.
  await expect.poll(() => title.innerText()).toContain("lectricity");
  expect(await marked.innerText()).toContain("Your electricity bill went up");
  await story.getByRole("button", { name: "back" }).click();
  expect(await story.innerText()).toBe("");
});

test("a tab that is chosen with a key opens its first story, and keeps the focus", async () => {
  const { page, title } = await openWide();
  // Leaves the first story, so that "Groceries" below can come only from the chosen tab.
  await page.getByText("Payday is in two weeks").click();
  await expect.poll(() => title.innerText()).toContain("payday");
  // Tab moves the focus from "All" to the next tab, "Highlighted", and Enter then chooses it.
  await page.getByRole("tab", { name: "All" }).press("Tab");
  await page.keyboard.press("Enter");
  await expect.poll(() => title.innerText()).toContain("Groceries");
  const tab = page.getByRole("tab", { name: "Highlighted" });
  expect(await tab.evaluate((element) => element === document.activeElement)).toBe(true);
});

test("in a small or zoomed window, stories open below the inbox", async () => {
  const { page, story, title } = await openWide();
  await page.setViewportSize({ width: 400, height: 800 });
  await page.getByText("You spent more on groceries").click();
  // The story now lies below the list, so its title is near the top of the window only if the page
  // has scrolled to it.
  await expect.poll(async () => (await title.boundingBox())?.y).toBeLessThan(100);
  expect((await story.boundingBox())?.width).toBe(400);
});

test.each<[string, (page: Page) => Promise<void>]>([
  ["has touched the first one", (page) => page.locator("#quorvane-story .pstory-title-text").click()],
  ["has scrolled it with a key", (page) => page.locator(".pstory-title-text:focus").press("Space")],
  ["has chosen another one", (page) => page.getByText("Payday is in two weeks").click()],
])("the story of a customer who %s stays in view when the tablet is turned", async (_what, read) => {
  const { page, story, title } = await openWide();
  await read(page);
  await page.setViewportSize({ width: 600, height: 800 });
  // The width shows that the narrow layout is in place. Before that, the title's position would
  // still be that of the wide layout.
  await expect.poll(async () => (await story.boundingBox())?.width).toBe(600);
  await expect.poll(async () => (await title.boundingBox())?.y).toBeLessThan(100);
});

test("a story stays in view when a tablet is turned, also beside insights that the host has passed", async () => {
  const page = await host.newPage({ viewport: { width: 900, height: 600 } });
  await page.goto(webPage("primary", { teasersView: "InboxAndStory", userId: "reader" }));
  const title = page.locator("#quorvane-story .pstory-title-text");
  await title.waitFor();
  await page.evaluate(() => {
    const { quorvane } = Object(window);
    const start = { widgetType: "inbox-story-widget", lang: "en", filter: true, insightId: "payday" };
    // The host fetches the insights itself and passes them to the widget as payload. The insightId
    // then selects a story other than the first one, so the title shows when the widget has
    // started anew.
    quorvane.getInboxInsights(undefined, (payload: object) => {
      quorvane.startWidget({ ...start, payload, el: "#quorv-widget-container" });
    });
  });
  await expect.poll(() => title.innerText()).toContain("payday");
  await page.setViewportSize({ width: 600, height: 900 });
  await expect.poll(async () => (await title.boundingBox())?.y).toBeLessThan(100);
});

/** Taps elements one after the other, each as soon as it is there: the browser finishes no navigation in between. */
const tapQuickly = (page: Page, ...selectors: string[]) =>
  page.evaluate((all) => {
    // A selector without a match is skipped silently, so the test's own assertion has to show that
    // the last click arrived.
    for (const selector of all) document.querySelector<HTMLElement>(selector)?.click();
  }, selectors);

const cardOf = (insightId: string) => `#quorv-teaser-template_${insightId} .quorv-teaser-template-inner`;

test("customers who change their mind at once get the story of the last card that they have tapped", async () => {
  const { page, title } = await openWide();
  // The first and last taps are on the same card. A page that ignored the last one as already open
  // would end with the electricity story.
  await tapQuickly(page, cardOf("payday"), cardOf("electricity"), cardOf("payday"));
  await expect.poll(() => title.innerText()).toContain("payday");
});

test.each([
  ["opens", "Still on budget"],
  ["fails", "Something is wrong"],
])("the focus stays on a card that the Tab key reaches before the first story %s", async (end, text) => {
  const page = await host.newPage({ viewport: { width: 1200, height: 800 } });
  let answer = () => {};
  // Keeps the resolve function in answer, so the test decides when the story's request may go on.
  const pause = new Promise<void>((resolve) => {
    answer = resolve;
  });
  await page.route("**/quorvane/execute", async (route) => {
    const isStory = route.request().postDataJSON().type === "getInsightDetails";
    if (isStory) await pause;
    // Other requests, such as the one for the list, continue at once. Only the story waits, and in
    // the second case it is aborted to bring up the error text.
    await (isStory && end === "fails" ? route.abort() : route.continue());
  });
  await page.goto(webPage("primary", { teasersView: "InboxAndStory", userId: "reader" }));
  // The keys are pressed while the story is still held back, so the focus is on a card before the
  // story opens or fails.
  await page.getByRole("tab", { name: "Unread" }).press("Tab");
  await page.keyboard.press("ArrowDown");
  answer();
  await page.getByText(text).waitFor();
  await page.locator(`${cardOf("groceries")}:focus`).waitFor();
  // Screen readers click without a key. The customer who has chosen a card wants to hear its story.
  await page.locator(cardOf("payday")).evaluate((card: HTMLElement) => card.click());
  // By now the pause is over, so this story's request is not held. In the failing case it is
  // aborted too, and the focus must still move into the story area.
  await page.locator("#quorvane-story :focus").waitFor();
});

test.each([
  ["a field of the bank's page", false],
  ["a web component of the bank's page", true],
])("the first story leaves customers alone who type into %s", async (_what, isComponent) => {
  const page = await host.newPage({ viewport: { width: 1200, height: 800 } });
  await page.addInitScript((inComponent) => {
    // An init script runs before the document has a body, so the field is added once the document
    // has been parsed.
    addEventListener("DOMContentLoaded", () => {
      const search = document.createElement("input");
      const box = document.createElement("div");
      // Inside a shadow root, document.activeElement is the surrounding box and not the field. A
      // page that looks only for a focused input would miss that case.
      (inComponent ? box.attachShadow({ mode: "open" }) : box).append(search);
      document.body.prepend(box);
      search.focus();
    });
  }, isComponent);
  await page.goto(webPage("primary", { teasersView: "InboxAndStory", userId: "reader" }));
  await page.getByText("Still on budget").waitFor();
  // Playwright's CSS selectors also look into open shadow roots, so one selector serves both
  // cases.
  await page.locator("body > div > input:focus").waitFor();
});

test("a story stays at its beginning while the Space bar that has opened it is held", async () => {
  const { page } = await openWide();
  const title = page.locator("#quorvane-story .pstory-title-text:focus");
  await title.waitFor();
  // Takes the focus away from the title. The next wait for the focused title is then met only when
  // the story has opened again.
  await page.locator(cardOf("groceries")).focus();
  await page.keyboard.down("Space");
  await title.waitFor();
  // Playwright sends a second down without an up as a repeat of the held key. On the focused
  // story, Space would normally scroll.
  await page.keyboard.down("Space");
  expect(await page.locator(".pstory-frame").evaluate(({ scrollTop }) => scrollTop)).toBe(0);
});

test("a story that is opened right after another was closed stays open", async () => {
  const page = await host.newPage(phone);
  await page.goto(webPage("primary", { userId: "reader" }));
  await page.locator(cardOf("payday")).click();
  await page.getByText("How helpful was this insight?").waitFor();
  // Both clicks happen in one script run, so the card is clicked before the browser has finished
  // the navigation that closing starts.
  await tapQuickly(page, ".pstory-title-close", cardOf("electricity"));
  await page.getByText("How helpful was this insight?").waitFor();
  // Back leads from there to the list, not to the page before.
  await page.goBack();
  await page.locator(cardOf("payday")).waitFor();
});

test("Back from the budgets shows the story again that led there", async () => {
  const page = await host.newPage({ viewport: { width: 1200, height: 800 } });
  await page.goto(webPage("primary", { teasersView: "InboxAndStory", userId: "saver" }));
  const title = page.locator("#quorvane-story .pstory-title-text");
  const marked = page.locator(".quorv-teaser-template.quorv-selected");
  // Goes from a story to the budgets and back. Waiting for the heading ensures that goBack leaves
  // the budgets, and not the story.
  const visitBudgets = async (button: string) => {
    await page.locator("#quorvane-story").getByText(button).click();
    await page.getByText("Your Budgets", { exact: true }).waitFor();
    await page.goBack();
  };
  await marked.waitFor();
  const start = { widgetType: "inbox-story-widget", lang: "en", story: { insightId: "payday" } };
  // Here the host opens a story without a tap on a card. The budgets story that is tapped next
  // must replace it as the one to which Back returns.
  await page.evaluate(`quorvane.startWidget({ ...${JSON.stringify(start)}, el: "#quorv-widget-container" })`);
  await expect.poll(() => title.innerText()).toContain("payday");
  await page.getByText("Your budgets, halfway").click();
  await visitBudgets("Set a budget");
  await expect.poll(() => title.innerText()).toContain("Budgets");
  expect(await marked.innerText()).toContain("Your budgets, halfway");

  // A tab opens its first story without a tap on its card.
  await page.getByText("You spent more on groceries").click();
  await page.getByText("Payday is in two weeks").click();
  // The card tapped last is the one about payday, but the tab opens the story about groceries.
  // Back must return to the story that was shown, not to the last tapped card.
  await page.getByRole("tab", { name: "Highlighted" }).click();
  await visitBudgets("See your budgets");
  await expect.poll(() => title.innerText()).toContain("Groceries");
});

test("closing a story on a phone returns to its card, at the same scroll position", async () => {
  const page = await host.newPage(phone);
  await page.goto(webPage("primary"));
  // The last card usually needs scrolling, which makes a lost scroll position visible.
  const card = page.locator(".quorv-teaser-template-inner[role=button]").last();
  const top = () => card.evaluate((element) => Math.round(element.getBoundingClientRect().top));
  // The browser lays out cards when they come near, which may still move this one. So its position is read at the tap.
  await page.evaluate(() => {
    const record = ({ target }: Event) => {
      const tapped = (target as Element).closest("[role=button]");
      Object.assign(window, { topAtTap: Math.round(tapped?.getBoundingClientRect().top ?? 0) });
    };
    // In the capture phase this runs before handlers on the card itself can change the layout.
    // With once, the later tap on the close button doesn't overwrite the position.
    document.addEventListener("click", record, { capture: true, once: true });
  });
  await card.tap();
  await page.locator(".pstory-title-close").tap();
  await card.waitFor();
  const topAtTap = Number(await page.evaluate("topAtTap"));
  // Allows a difference of less than 20 pixels, and polls because the position may still settle.
  await expect.poll(async () => Math.abs((await top()) - topAtTap)).toBeLessThan(20);
  expect(await card.evaluate((element) => element === document.activeElement)).toBe(true);
});

test("a key that is held closes a story, and opens no other", async () => {
  const page = await host.newPage();
  await page.goto(webPage("primary"));
  await page.getByText("Payday is in two weeks").click();
  await page.locator(".pstory-title-close").focus();
  // The key goes down and is not released, so it is still held when the focus returns to the card.
  await page.keyboard.down("Enter");
  const card = page.locator(".quorv-teaser-template-inner:focus");
  await card.waitFor();
  // Keyboards repeat it after half a second.
  await page.waitForTimeout(600);
  // This down counts as a repeat of the held key, now on the focused card. If the card took it for
  // a new press, a story would open and hide the card.
  await page.keyboard.down("Enter");
  expect(await card.isVisible()).toBe(true);
});

test("closing a story shows the list without a request, and the page is as high as the phone", async () => {
  const page = await host.newPage(phone);
  await page.goto(webPage("primary"));
  await page.getByText("Payday is in two weeks").tap();
  await page.getByText("You have $842").waitFor();
  // Lets running requests finish first, so that the route below can't catch one that belongs to
  // the open story.
  await page.waitForLoadState("networkidle");
  // A handler that does nothing leaves requests unanswered for good. The list can then appear only
  // from what the page already has.
  await page.route("**/quorvane/execute", () => {});
  await page.getByRole("button", { name: "back" }).tap();
  await page.getByText("Payday is in two weeks").waitFor();
  expect(await page.evaluate("document.documentElement.scrollHeight - innerHeight")).toBe(0);
});

test("after a rating the list is requested again, since it may have changed", async () => {
  const page = await host.newPage(phone);
  await page.goto(webPage("primary"));
  await page.getByText("Payday is in two weeks").tap();
  await page.locator(".quorv-rating-input + label").last().click();
  // Recording starts after the rating has gone out and the network is quiet, so the requests it
  // holds are those that follow from closing the story.
  await page.waitForLoadState("networkidle");
  const requests = recordRequests(page);
  await page.getByRole("button", { name: "back" }).tap();
  await page.getByText("Payday is in two weeks").waitFor();
  expect(requests.map(({ type }) => type)).toContain("getInboxInsights");
});

test("a swipe in the carousel shows the next insight, and still scrolls the page", async () => {
  const page = await host.newPage(phone);
  await page.goto(webPage("primary", { teasersView: "Carousel", userId: "reader" }));
  const selected = page.locator(".quorv-carousel-item.quorv-selected");
  await selected.waitFor();
  await page.evaluate(() => {
    // Makes the page higher than the screen, as it could otherwise have nothing to scroll.
    document.body.style.paddingBottom = "600px";
  });
  // Mostly vertical: 150 pixels up and 10 to the side. It must scroll the page and leave the
  // selected insight alone.
  await swipe(page, [300, 250], [290, 100]);
  await expect.poll(() => page.evaluate("scrollY")).toBeGreaterThan(50);
  expect(await selected.innerText()).toContain("You spent more on groceries");
  // Back to the top, so that the next swipe's coordinates meet the carousel again. That swipe goes
  // 200 pixels to the left and only 10 down.
  await page.evaluate("scrollTo(0, 0)");
  await swipe(page, [300, 100], [100, 110]);
  await expect.poll(() => selected.innerText()).toContain("Payday is in two weeks");
  await expect.poll(async () => (await selected.boundingBox())?.x).toBe(24);
});

test("in a window in which the story is below the list, its card is at its place when the story is closed", async () => {
  const { page, title } = await openWide();
  await page.setViewportSize({ width: 600, height: 900 });
  const card = page.locator(cardOf("payday"));
  await card.scrollIntoViewIfNeeded();
  // Measured after scrolling and relative to the window. The same value at the end therefore means
  // that the list and the scroll position are both as before.
  const top = (await card.boundingBox())?.y;
  await card.click();
  await expect.poll(() => title.innerText()).toContain("payday");
  await page.locator(".pstory-title-close").click();
  await expect.poll(async () => (await card.boundingBox())?.y).toBe(top);
});

test("fast clicks on an arrow of the carousel don't open the card behind it", async () => {
  const page = await host.newPage({ viewport: { width: 1280, height: 800 } });
  // Recording starts before the page loads, so a story's request is noticed at whichever click it
  // happens.
  const requests = recordRequests(page);
  await page.goto(webPage("primary", { teasersView: "Carousel", userId: "anna" }));
  const arrow = page.locator(".quorv-carousel-right-arrow");
  // The position is measured once and used for all clicks, as by a customer who doesn't move the
  // mouse.
  const { x, y } = (await arrow.boundingBox()) as { x: number; y: number };
  do await page.mouse.click(x + 20, y + 20);
  while (await arrow.isVisible());
  // The arrow has just disappeared, so this click lands on what was behind it. The pause
  // afterwards gives a request for a story time to show up.
  await page.mouse.click(x + 20, y + 20);
  await page.waitForTimeout(300);
  expect(requests.map(({ type }) => type)).not.toContain("getInsightDetails");
});
