import type { Page } from "playwright";
import { describe, expect, test } from "vitest";
import { SampleServer } from "../../tools/sample-server.js";
import { openInAndroid } from "./android-app";
import { builds, hearRequests, useHost, webPage } from "./host";
import { tell } from "./story-page";

const host = useHost();

const phone = {
  viewport: { width: 390, height: 844 },
  isMobile: true,
  hasTouch: true,
  userAgent: "Mozilla/5.0 (Linux; Android 14; Pixel 8) AppleWebKit/537.36 Chrome/120.0 Mobile Safari/537.36",
};

/** Goes on with the Tab key until something of this text has the focus. */
async function tabTo(page: Page, text: string) {
  const reached: string[] = [];
  while (!reached[0]?.includes(text)) {
    if (reached.length > 60) throw new Error(`The Tab key leads to ${reached.reverse().join(", ")}`);
    await page.keyboard.press("Tab");
    reached.unshift(
      await page.evaluate(() => {
        const { ariaLabel, textContent } = document.activeElement ?? document.body;
        return `${ariaLabel ?? ""} ${textContent?.trim()}`;
      }),
    );
  }
}

/** Moves a finger over the page in as many steps as a customer's. */
async function swipe(page: Page, from: [x: number, y: number], to: [x: number, y: number]) {
  const devtools = await page.context().newCDPSession(page);
  const touch = (type: "touchStart" | "touchMove" | "touchEnd", ...touchPoints: { x: number; y: number }[]) =>
    devtools.send("Input.dispatchTouchEvent", { type, touchPoints });
  await touch("touchStart", { x: from[0], y: from[1] });
  for (let step = 1; step <= 10; step++) {
    const [x, y] = from.map((start, axis) => start + (((to[axis] ?? 0) - start) * step) / 10) as typeof from;
    await touch("touchMove", { x, y });
    await page.waitForTimeout(16);
  }
  await touch("touchEnd");
}

/** How a customer gets from one thing to the next. */
const ways = [
  {
    way: "a finger",
    press: (page: Page, text: string) =>
      page
        .getByText(text)
        .or(page.getByRole("button", { name: text }))
        .first()
        .tap(),
    chooseSecondAnswer: (page: Page) => page.getByText("About $14,725").tap(),
  },
  {
    way: "the keyboard alone",
    async press(page: Page, text: string) {
      await tabTo(page, text);
      await page.keyboard.press("Enter");
    },
    async chooseSecondAnswer(page: Page) {
      await tabTo(page, "12,000 dollars");
      await page.keyboard.press("ArrowDown");
    },
  },
];

const reports = [
  { type: "Quiz", params: { instanceId: "savings-quiz", insightId: "savings-quiz-2026-05" } },
  { type: "ExitInsight" },
];

/** What was reported, in however many requests: a report waits two seconds at the most for others. */
const readReports = (requests: Record<string, unknown>[]) =>
  requests.flatMap(({ eventsInfoList = [] }) => eventsInfoList as object[]);

const journeys = builds.flatMap((build) => ways.map((way) => ({ build, ...way })));

describe.each(journeys)(
  "$way leads from the inbox through a story to its report, with the $build build",
  ({ build, way, press, chooseSecondAnswer }) => {
    test("in the app", async () => {
      const page = await host.newPage(phone);
      const app = await openInAndroid(page, build);
      const server = new SampleServer();
      const answer = async (type: string) => {
        const [request] = (await app.requests(type)).slice(-1);
        await app.answer(type, server.answer(request?.data ?? {}, "anna"));
      };
      await app.start({});
      await answer("getInboxInsights");
      await press(page, "One question about saving");
      const heard = (await app.messages()).find(({ method }) => method === "quorvaneEvent");
      const tap = Object(heard?.data.data);
      expect(tap).toMatchObject({ eventType: "teaserClick", insightId: "savings-quiz" });

      await app.start({ ...tap, widgetType: "story-widget" });
      await answer("getInsightDetails");
      await chooseSecondAnswer(page);
      await page.getByText("That's right").waitFor();
      await press(page, "back");
      const messages = await app.messages();
      expect(readReports(messages.map(({ data }) => data))).toMatchObject(reports);
      expect(messages.pop()?.method).toBe("sessionEnded");
    });

    test("on the web, and back", async () => {
      const page = await host.newPage(phone);
      const requests = hearRequests(page);
      await page.goto(webPage(build, { userId: `${build}, ${way}` }));
      await page.getByRole("tab", { selected: true }).waitFor();
      await press(page, "Unread insights");
      await press(page, "One question about saving");
      await page.getByText("About $14,725").waitFor();
      await chooseSecondAnswer(page);
      await page.getByText("That's right").waitFor();
      await press(page, "back");
      await page.getByRole("tab", { name: "Unread insights", selected: true }).waitFor();
      expect(await page.getByText("One question about saving").count()).toBe(0);
      expect(readReports(requests)).toMatchObject(reports);
    });
  },
);

test.each(builds)("with the %s build Hebrew customers read from right to left", async (build) => {
  const page = await host.newPage(phone);
  await page.goto(webPage(build, { lang: "he" }));
  const directionOf = (text: string) =>
    page
      .getByText(text)
      .first()
      .evaluate((element) => getComputedStyle(element).direction);
  const insight = "הוצאת יותר על מצרכים";
  expect(await directionOf(insight)).toBe("rtl");
  await page.getByText(insight).tap();
  expect(await directionOf("מצרכים בחודש מאי")).toBe("rtl");
  expect(await directionOf("שתי קניות גדולות")).toBe("rtl");
  const closeButton = await page.getByRole("button", { name: "back" }).boundingBox();
  expect(closeButton?.x).toBeGreaterThan(phone.viewport.width / 2);
});

test.each([
  ["Feed", phone],
  ["InboxAndStory", { viewport: { width: 1200, height: 800 } }],
])("in the %s the story speaks of the budget that was tapped on its card", async (teasersView, device) => {
  const page = await host.newPage(device);
  await page.route("**/quorvane/execute", (route) => {
    const isStory = route.request().postDataJSON().type === "getInsightDetails";
    return isStory
      ? route.fulfill({ json: { ok: true, ...tell("Your budget for {{category}}") } })
      : route.continue();
  });
  await page.goto(webPage("primary", { teasersView }));
  await page.getByRole("button", { name: "Dining, $22 left" }).click();
  await page.getByText("Your budget for dining").waitFor();
});

test("on a wide screen stories open beside the inbox", async () => {
  const page = await host.newPage({ viewport: { width: 1200, height: 800 } });
  await page.goto("/");
  const story = page.locator("#quorvane-story");
  const marked = page.locator(".quorv-teaser-template.quorv-selected");
  const title = story.locator(".pstory-title-text");
  await expect.poll(() => title.innerText()).toContain("Groceries");
  expect(await marked.innerText()).toContain("You spent more on groceries");

  await page.getByText("Payday is in nine days").click();
  await expect.poll(() => title.innerText()).toContain("payday");
  await page.getByText("See the bill").click();
  await expect.poll(() => title.innerText()).toContain("lectricity");
  expect(await marked.innerText()).toContain("Your electricity bill went up");

  await story.getByRole("button", { name: "back" }).click();
  expect(await story.innerText()).toBe("");
  await page.getByRole("tab", { name: "Highlighted" }).press("Enter");
  await expect.poll(() => title.innerText()).toContain("Groceries");

  // Made small, or enlarged, the window shows one below the other.
  await page.setViewportSize({ width: 400, height: 800 });
  await page.getByText("Payday is in nine days").click();
  await expect.poll(async () => (await title.boundingBox())?.y).toBeLessThan(100);
  expect((await story.boundingBox())?.width).toBe(400);
});

test("in the carousel a finger brings the next insight, and still scrolls the page", async () => {
  const page = await host.newPage(phone);
  await page.goto(webPage("primary", { teasersView: "Carousel" }));
  const selected = page.locator(".quorv-carousel-item.quorv-selected");
  await selected.waitFor();
  await page.evaluate(() => {
    document.body.style.paddingBottom = "600px";
  });
  await swipe(page, [300, 250], [290, 100]);
  await expect.poll(() => page.evaluate("scrollY")).toBeGreaterThan(50);
  expect(await selected.innerText()).toContain("You spent more on groceries");
  await page.evaluate("scrollTo(0, 0)");
  await swipe(page, [300, 100], [100, 110]);
  await expect.poll(() => selected.innerText()).toContain("Your electricity bill went up");
  await expect.poll(async () => (await selected.boundingBox())?.x).toBe(24);
});
