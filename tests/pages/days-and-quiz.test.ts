/*
 * Drives the pages on a phone-sized screen and checks calendars of payments and a quiz. Each test
 * opens its own page from the shared host, shows a story through the Android helpers, taps, and
 * then measures positions or reads the messages that the app received. Positions are mostly
 * polled, because a tap returns before the scrolling has to be finished.
 */
import { expect, test } from "vitest";
import { openInAndroid, openSample } from "./android-app";
import { phone, useHost } from "./host";
import { start, storyReply, tapStar } from "./story-page";

const host = useHost();

test.each([
  ["primary", "Sun", "May 24th 2026 to May 30th 2026"],
  ["second", "Mon", "May 25th 2026 to May 31st 2026"],
])(
  "in the %s build weeks begin with %s, and a tap on the last one scrolls to its bill",
  async (build, first, week) => {
    // The low viewport puts the bill below the visible part, so the tap has something to scroll.
    // The check for more than 500 proves this before the tap.
    const page = await host.newPage({ ...phone, viewport: { width: 390, height: 500 } });
    await openSample(page, build, "bills");
    expect(await page.locator(".quorv-calendar-week-day").first().innerText()).toBe(first);
    const bill = page.getByText("Lamplight Electricity");
    // The box is measured from the top of the viewport, so its y falls as the page scrolls down.
    const top = async () => (await bill.boundingBox())?.y;
    expect(await top()).toBeGreaterThan(500);
    await page.getByLabel(week).tap();
    await expect.poll(top).toBeLessThan(450);
    // Labels match by substring, so the plain week would be found with or without the prefix. Only
    // the prefixed text proves the selection.
    expect(await page.getByLabel(`selected, ${week}`).count()).toBe(1);
    expect(await page.locator(":focus").innerText()).toContain("Lamplight Electricity");
  },
);

test("a tap on a week scrolls its first payment to just below the pinned accounts", async () => {
  const page = await host.newPage(phone);
  const app = await openInAndroid(page);
  const accounts = { type: "PTable", cols: ["id", "name"], rows: [1, 2].map((id) => [id, `Account ${id}`]) };
  // One payment for each day of May, with ids that follow the day: i = 8 gives p9 on 2026-05-09,
  // and i = 9 gives p10 on 2026-05-10 without the extra zero.
  const rows = Array.from({ length: 31 }, (_, i) => [
    `p${i + 1}`,
    `2026-05-${i < 9 ? 0 : ""}${i + 1}`,
    "Shop",
    5,
  ]);
  const payments = { type: "PTable", cols: ["id", "date", "transaction", "amount"], rows };
  const [startDate, endDate, highlightedSrc] = ["'2026-05-01'", "'2026-05-31'", "[]"];
  const blocks = [
    { type: "account-selector", id: "accounts", src: "accounts" },
    { type: "calendar", id: "days", actionableSrc: "payments", startDate, endDate, highlightedSrc },
    { type: "tranList", src: "payments" },
  ];
  await app.start({
    ...start,
    payload: { ...storyReply([{ id: "only", blocks }], {}), facts: { accounts, payments } },
  });
  await page.getByLabel("May 10th 2026 to").tap();
  // The gap between the lower edge of the pinned accounts and the top of p10, the payment on the
  // first day of the tapped week. With accounts at y 0 and 120 high, a payment at y 120 gives 0.
  const distance = async () => {
    const boxes = [
      page.locator(".pstory-collapse-enabled.pstory-fixed"),
      page.locator("#quorv-table-row-p10"),
    ];
    const [pinned, payment] = await Promise.all(boxes.map((each) => each.boundingBox()));
    return Math.round((payment?.y ?? 0) - (pinned?.y ?? 0) - (pinned?.height ?? 0));
  };
  await expect.poll(distance).toBe(0);
});

test("a quiz ends with a score, links and a rating with a comment", async () => {
  const page = await host.newPage(phone);
  // Installed before the app opens, so that the page's timers run on this clock and runFor can
  // move them on without a real wait.
  await page.clock.install();
  const app = await openSample(page, "primary", "money-quiz");
  for (const answer of ["Groceries", "7 times", "$237"]) {
    await page.getByText(answer).tap();
    await page.clock.runFor(2400);
  }
  await page.getByText("2 out of 3").waitFor();
  await page.getByText("Savings goals").waitFor();
  await app.answer("getInsightRating", { rating: 0 });
  await tapStar(page, 5);
  const submit = page.getByRole("button", { name: "Submit" });
  // The top of the button has to be above the lower edge of the screen, so that it can be reached
  // without scrolling.
  await expect.poll(async () => (await submit.boundingBox())?.y).toBeLessThan(phone.viewport.height);
});

test("an answer is reported even if the customer leaves the quiz at once", async () => {
  const page = await host.newPage(phone);
  const app = await openSample(page, "primary", "money-quiz");
  await page.getByText("Groceries").tap();
  await page.getByRole("button", { name: "back" }).tap();
  // The order matters: the events have to be reported before the session ends.
  const [reports, end] = (await app.messages()).slice(-2);
  const ids = { instanceId: "money-quiz", insightId: "money-quiz-2026-05" };
  // The list must have exactly these two events in this order, though each may have more fields.
  expect(reports?.data.eventsInfoList).toMatchObject([
    { type: "TriviaCorrectAnswer", params: { value: "question-1", ...ids } },
    { type: "ExitInsight", params: ids },
  ]);
  expect(end?.method).toBe("sessionEnded");
});
