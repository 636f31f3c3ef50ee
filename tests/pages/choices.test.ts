import type { Page } from "playwright";
import { expect, test } from "vitest";
import { openSample } from "./android-app";
import { phone, useHost } from "./host";

const host = useHost();

const accounts = "[id^=quorv-account-selector]";
const budgets = ".pstory-block-entity-selector";

/** Swipes over the block towards the start of the line, so that the next item comes into view. */
async function swipeOn(page: Page, block: string) {
  const box = await page.locator(block).boundingBox();
  if (!box) throw new Error(`Nothing shows ${block}`);
  const isRtl = await page
    .locator(block)
    .evaluate((element) => getComputedStyle(element).direction === "rtl");
  const y = box.y + 40;
  const middle = box.x + box.width / 2;
  const touches = await page.context().newCDPSession(page);
  const touch = (type: "touchStart" | "touchMove", way: number) =>
    touches.send("Input.dispatchTouchEvent", {
      type,
      touchPoints: [{ x: middle + (isRtl ? way : -way), y }],
    });
  await touch("touchStart", -100);
  for (const way of [-60, -20, 20, 60, 100]) await touch("touchMove", way);
  // Had the finger left at full speed, the browser would take the next tap for an end of scrolling.
  await page.waitForTimeout(100);
  await touches.send("Input.dispatchTouchEvent", { type: "touchEnd", touchPoints: [] });
}

/** Presses Tab until an element of the selector has the focus, then presses Enter. */
async function pressKeys(page: Page, selector: string) {
  for (let i = 0; i < 40; i++) {
    await page.keyboard.press("Tab");
    if (await page.evaluate((wanted) => document.activeElement?.matches(wanted), selector)) {
      await page.keyboard.press("Enter");
      return;
    }
  }
  throw new Error(`The Tab key does not lead to ${selector}`);
}

const ways = [
  {
    way: "a finger",
    chooseNext: swipeOn,
    chooseTab: (page: Page) => page.getByRole("tab").last().tap(),
    // The smallest slice. The chosen one lies over the others, so it is the last.
    chooseSlice: (page: Page) => page.locator(".quorv-arc:nth-last-child(2) path").tap(),
  },
  {
    way: "the keyboard alone",
    chooseNext: (page: Page, block: string) => pressKeys(page, `${block} [aria-label^=next i]`),
    chooseTab: (page: Page) => pressKeys(page, "[role=tab]:last-child"),
    chooseSlice: (page: Page) => pressKeys(page, ".pstory-next-arrow"),
  },
];

const languages = [
  { lang: "en", suffix: "", payments: ["Rent", "Salary"], budget: "Transport: $" },
  { lang: "he", suffix: "-he", payments: ["שכר דירה", "משכורת"], budget: "תחבורה: נשארו" },
];

test.each(ways.flatMap((way) => languages.map((language) => ({ ...way, ...language }))))(
  "the story follows the account, the slice, the tab and the budget that $way chooses, in $lang",
  async ({ lang, suffix, payments: [out = "", into = ""], budget, ...choose }) => {
    const page = await host.newPage(phone);
    await openSample(page, "primary", `accounts${suffix}`, lang);
    const read = (dialog: number) => () => page.locator(".pstory-dialog-frame").nth(dialog).innerText();
    await choose.chooseNext(page, accounts);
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
