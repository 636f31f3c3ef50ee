/*
 * Checks what a choice in a story brings about: the texts that change, the scroll position, the
 * blocks that are pinned and the lines that are announced. The stories run in a page that plays
 * the Android app. `openSample` fills it with a story of the sample server, while the test of
 * pinned charts builds its own story, to control how long its lists are. Swipes and announcements
 * go through sessions of the Chrome DevTools Protocol, so these tests need Chromium.
 */
import type { Page } from "playwright";
import { expect, test } from "vitest";
import { openInAndroid, openSample } from "./android-app";
import { phone, useHost } from "./host";
import { start, storyReply } from "./story-page";

const host = useHost();

const accounts = "[id^=quorv-account-selector]";
const budgets = ".pstory-block-entity-selector";

/** Swipes on a block to its next item. */
async function swipeOn(page: Page, block: string) {
  const box = await page.locator(block).boundingBox();
  if (!box) throw new Error(`Nothing shows ${block}`);
  // From right to left, the next item lies on the other side, so the swipe is mirrored.
  const isRtl = await page
    .locator(block)
    .evaluate((element) => getComputedStyle(element).direction === "rtl");
  const y = box.y + 40;
  const middle = box.x + box.width / 2;
  const touches = await page.context().newCDPSession(page);
  const touch = (type: "touchStart" | "touchMove", distance: number) =>
    touches.send("Input.dispatchTouchEvent", {
      type,
      touchPoints: [{ x: middle + (isRtl ? distance : -distance), y }],
    });
  // From left to right, the finger starts 100 pixels right of the middle and ends 100 pixels left
  // of it. The steps of 40 pixels make it a movement instead of a jump.
  await touch("touchStart", -100);
  for (const distance of [-60, -20, 20, 60, 100]) await touch("touchMove", distance);
  // Without a pause, the browser would scroll on, and use the next tap to stop that.
  await page.waitForTimeout(100);
  await touches.send("Input.dispatchTouchEvent", { type: "touchEnd", touchPoints: [] });
}

/** Presses Tab until an element of the selector has the focus, then presses Enter. */
async function pressKeys(page: Page, selector: string) {
  // The limit turns an element that Tab can't reach into an error that names it, instead of an
  // endless loop.
  for (let i = 0; i < 40; i++) {
    await page.keyboard.press("Tab");
    if (await page.evaluate((wanted) => document.activeElement?.matches(wanted), selector)) {
      await page.keyboard.press("Enter");
      return;
    }
  }
  throw new Error(`The Tab key does not lead to ${selector}`);
}

const inputs = [
  {
    input: "a finger",
    chooseNext: swipeOn,
    chooseTab: (page: Page) => page.getByRole("tab").last().tap(),
    // The smallest slice. The selected one is drawn over the others, so it is the last element.
    chooseSlice: (page: Page) => page.locator(".quorv-arc:nth-last-child(2) path").tap(),
  },
  {
    input: "the keyboard alone",
    chooseNext: (page: Page, block: string) => pressKeys(page, `${block} [aria-label^=next i]`),
    chooseTab: (page: Page) => pressKeys(page, "[role=tab]:last-child"),
    chooseSlice: (page: Page) => pressKeys(page, ".pstory-next-arrow"),
  },
];

const languages = [
  { lang: "en", suffix: "", payments: ["Rent", "Salary"], budget: "Transport: $" },
  { lang: "he", suffix: "-he", payments: ["שכר דירה", "משכורת"], budget: "תחבורה: נשארו" },
];

// Two inputs and two languages make four tests. `choose` keeps the three functions of the input.
test.each(inputs.flatMap((input) => languages.map((language) => ({ ...input, ...language }))))(
  "the story follows the account, the slice, the tab and the budget that $input chooses, in $lang",
  async ({ lang, suffix, payments: [out = "", into = ""], budget, ...choose }) => {
    const page = await host.newPage(phone);
    await openSample(page, "primary", `accounts${suffix}`, lang);
    // Returns a function, because `expect.poll` calls it again until the text fits. The index -1
    // stands for the last dialog.
    const read = (dialog: number) => () => page.locator(".pstory-dialog-frame").nth(dialog).innerText();
    await choose.chooseNext(page, accounts);
    // The order matters: the outgoing payment has to be seen first, or its absence after the
    // choice of a slice would prove nothing.
    await expect.poll(read(-1)).toContain(out);
    await choose.chooseSlice(page);
    await expect.poll(read(-1)).not.toContain(out);
    await choose.chooseTab(page);
    await expect.poll(read(-1)).toContain(into);

    await openSample(page, "primary", `budgets${suffix}`, lang);
    await choose.chooseNext(page, budgets);
    await expect.poll(read(1)).toContain(budget);
  },
);

/** Each chart is pinned when the story scrolls past it. The taps select the third month, and then the first. */
const pinnedCharts = [
  {
    name: "a month",
    chart: { type: "bar-chart", x: "utils.monthName(month, true)", y: "amount" },
    taps: [".quorv-month-picker-item:last-child", ".quorv-month-picker-item:nth-child(2)"],
    list: "tranList",
  },
  {
    name: "the arrow of a ring",
    chart: { type: "pie-chart", sliceName: "month", sliceValue: "amount" },
    taps: [".pstory-next-arrow", ".pstory-next-arrow"],
    list: "table",
  },
];

test.each(pinnedCharts)(
  "a tap on $name in a pinned block keeps the scroll position, or scrolls to the start of a short $list",
  async ({ chart, taps: [toLongList = "", toShortList = ""], list }) => {
    const page = await host.newPage(phone);
    const app = await openInAndroid(page);
    const months = {
      type: "PTable",
      cols: ["month", "amount"],
      rows: [
        [1, 30],
        [2, 20],
        [3, 10],
      ],
    };
    // The first two payments belong to month 1. The other 198 alternate between month 2, for an
    // even `i`, and month 3, so those have 99 each. This makes one short list and two long ones.
    const rows = Array.from({ length: 200 }, (_, i) => [`p${i}`, i < 2 ? 1 : 2 + (i % 2), `Shop ${i}`, 5]);
    const payments = { type: "PTable", cols: ["id", "month", "transaction", "amount"], rows };
    // The choice goes into the variable `month`, which the filter of the list and the text above
    // it both read. It starts with month 2, so both taps are real changes.
    const lead = { ...chart, id: "lead", var: "month", varSource: "month", default: "2", src: "months" };
    const dialogs = [
      { id: "lead", next: { target: "list" }, blocks: [lead] },
      {
        id: "list",
        blocks: [
          { type: "txt", txt: "chosen" },
          { type: list, src: "payments.filter('month', month)" },
        ],
      },
    ];
    const reply = storyReply(dialogs, { chosen: "Payments of month {{month}}" });
    await app.start({ ...start, payload: { ...reply, facts: { months, payments } } });
    const story = page.locator(".pstory-frame");
    // Far enough down to pin the chart, and within reach of the 99 payments of month 2.
    await story.evaluate((frame) => frame.scrollTo(0, 3000));
    const pinned = page.locator(".pstory-collapse-enabled.pstory-fixed");
    await pinned.waitFor();

    await page.locator(toLongList).tap();
    await page.getByText("Payments of month 3").waitFor({ state: "attached" });
    // A focus that would scroll the story comes a moment later, but before this timer of the same page.
    await page.evaluate(() => new Promise((resolve) => setTimeout(resolve, 100)));
    // Month 3 has as many payments as month 2, so the story has no reason to move.
    expect(await story.evaluate((frame) => Math.round(frame.scrollTop))).toBe(3000);

    await page.locator(toShortList).tap();
    const [edge, text] = [
      await pinned.boundingBox(),
      await page.getByText("Payments of month 1").boundingBox(),
    ];
    // The gap between the lower edge of the pinned block and the text. A block at 0 with a height
    // of 200 and a text at 230 give 30. Anything between 10 and 50 passes, so the text is neither
    // hidden behind the block nor far below it.
    const distance = (text?.y ?? 0) - (edge?.y ?? 0) - (edge?.height ?? 0);
    expect(Math.abs(distance - 30)).toBeLessThan(20);
  },
);

test("the months are pinned once while the story scrolls slowly past them", async () => {
  const page = await host.newPage(phone);
  await openSample(page, "primary", "groceries");
  // Moves one pixel at a time, within a single call. The event is sent by hand because the
  // browser's own would come only with a later frame, after the class has been read.
  const changes = await page.locator(".pstory-frame").evaluate((story) => {
    const months = document.querySelector(".quorv-month-picker-wrapper");
    const isPinned = Array.from({ length: 400 }, (_, i) => {
      story.scrollTop = i;
      story.dispatchEvent(new Event("scroll"));
      return months?.classList.contains("pstory-fixed");
    });
    // Keeps just the changes. Pinned once and for good gives `[true]`, while flickering would give
    // `[true, false, true]`.
    return isPinned.filter((now, i) => i > 0 && now !== isPinned[i - 1]);
  });
  expect(changes).toEqual([true]);
});

test("the story stays where it was scrolled to when its accounts are pinned", async () => {
  const page = await host.newPage({ ...phone, viewport: { width: 390, height: 500 } });
  await openSample(page, "primary", "accounts");
  const story = page.locator(".pstory-frame");
  await story.evaluate((frame) => {
    frame.scrollTop = 150;
  });
  // Either the block itself or an element inside it may be the pinned one.
  await page.locator(`${accounts}.pstory-fixed, ${accounts} .pstory-fixed`).waitFor();
  expect(await story.evaluate(({ scrollTop }) => scrollTop)).toBe(150);
});

test("pinned accounts move with their story when the page around it scrolls", async () => {
  const page = await host.newPage(phone);
  await openSample(page, "primary", "accounts");
  const pinned = ".pstory-container .pstory-fixed";
  // Makes the page around the story higher than the window, so that it can scroll as well.
  await page.evaluate(() => {
    document.body.style.cssText =
      "height: 500px; padding-block: 200px 900px; overflow: visible; box-sizing: content-box";
    document.querySelector(".pstory-frame")?.scrollTo(0, 150);
  });
  await page.locator(pinned).first().waitFor();
  const distances = await page.evaluate((selector) => {
    const [frame, accounts] = [document.querySelector(".pstory-frame"), document.querySelector(selector)];
    // The distance of the pinned block from the top of its story, which must stay 0.
    const read = () =>
      Number(accounts?.getBoundingClientRect().top) - Number(frame?.getBoundingClientRect().top);
    const before = read();
    // The second reading follows at once, before a scroll event can fire, so the block must move
    // by layout and not with the help of a listener. `scrollY` proves that the page did scroll.
    scrollTo(0, 120);
    return [before, read(), scrollY];
  }, pinned);
  expect(distances).toEqual([0, 0, 120]);
});

/** What screen readers announce: the texts in the live regions of Chromium's accessibility tree. */
async function readAnnouncements(page: Page) {
  const session = await page.context().newCDPSession(page);
  const { nodes } = await session.send("Accessibility.getFullAXTree");
  await session.detach();
  const live = nodes.filter(({ properties = [] }) =>
    properties.some(({ name, value }) => name === "live" && value.value === "polite"),
  );
  // Takes the direct children of the polite live regions, whose names are the announced texts.
  const inside = new Set(live.flatMap(({ childIds = [] }) => childIds));
  return nodes.filter(({ nodeId }) => inside.has(nodeId)).map(({ name }) => name?.value);
}

test.each([
  ["savings-quiz", ".pstory-radio-button", "That's right"],
  ["accounts", "[role=tab]", expect.stringContaining("Pie chart")],
  ["groceries", ".quorv-month-picker-item", "Where you shopped up to January 18"],
])("after a choice in the story '%s' the first new line is announced once", async (story, option, line) => {
  const page = await host.newPage(phone);
  await openSample(page, "primary", story);
  await page.locator(option).nth(1).tap();
  // The list must hold this one line and no other, so a text that is announced twice fails. It is
  // polled, since the line may appear a moment after the tap.
  await expect.poll(() => readAnnouncements(page)).toEqual([line]);
});
