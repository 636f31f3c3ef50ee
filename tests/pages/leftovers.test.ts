/*
 * Opens and closes the same story many times and checks that listeners and timers don't pile up.
 * Timers are counted by wrappers that countTimers installs before the page's own scripts,
 * listeners by the browser's debugging protocol. A few stories are shown before the first count,
 * so that only growth from story to story matters.
 */
import { expect, test } from "vitest";
import { SampleServer } from "../../tools/sample-server.js";
import { openInAndroid } from "./android-app";
import { phone, useHost } from "./host";
import { start, tapStar } from "./story-page";

const host = useHost();

/** Runs in the page before its scripts: counts the active timers. */
function countTimers() {
  const waiting = new Set<number>();
  // The browser's own functions are kept under their names here, so the wrappers below call these
  // and not themselves.
  const { setTimeout, clearTimeout, setInterval, clearInterval } = window;
  Object.assign(window, {
    waiting,
    setTimeout(step: () => void, time?: number) {
      const id = setTimeout(() => {
        // Removed before the step runs, so that a timer which the step starts is counted and the
        // finished one is not. An interval stays counted until it is cleared.
        waiting.delete(id);
        step();
      }, time);
      waiting.add(id);
      return id;
    },
    setInterval(step: () => void, time?: number) {
      const id = setInterval(step, time);
      waiting.add(id);
      return id;
    },
    clearTimeout: (id: number) => [waiting.delete(id), clearTimeout(id)],
    clearInterval: (id: number) => [waiting.delete(id), clearInterval(id)],
  });
}

test("a story that was opened, scrolled, rated and closed leaves no listener and no timer behind", async () => {
  const page = await host.newPage({ ...phone, viewport: { width: 360, height: 500 } });
  await page.addInitScript(countTimers);
  const app = await openInAndroid(page);
  const browser = await page.context().newCDPSession(page);
  const details = { ...start, insightId: "accounts", lang: "en" };
  // One reply serves all rounds, so they differ in nothing but their number.
  const reply = new SampleServer().answer({ ...details, type: "getInsightDetails" }, "anna");

  const useStory = async () => {
    await app.start(details);
    await app.answer("getInsightDetails", reply);
    await app.answer("getInsightRating", { rating: 0 });
    // Scrolling makes the title collapse and stay fixed, which brings the code for scrolling into
    // the test. The low window above leaves room to scroll.
    await page.locator(".pstory-frame").evaluate((story) => story.scrollTo(0, 300));
    await page.locator(".pstory-collapse-enabled.pstory-fixed").waitFor();
    await tapStar(page, 2);
    await page.locator(".pstory-title-close").tap();
    await app.start({ widgetType: "teaser-widget", payload: { ok: true, insights: [] } });
    // One timer is expected to remain while the empty list is shown. More than that would belong
    // to the closed story.
    await expect.poll(() => page.evaluate("waiting.size")).toBe(1);
  };
  /** The browser itself holds a closed story for a moment, mostly for less than half a second. */
  const countListeners = async () => {
    await page.waitForTimeout(500);
    // Listeners on removed elements are counted until these are collected, so the count would be
    // too high without this.
    await browser.send("HeapProfiler.collectGarbage");
    const { jsEventListeners } = await browser.send("Memory.getDOMCounters");
    return jsEventListeners;
  };

  // The first stories also create listeners that stay for all later ones.
  for (let i = 0; i < 2; i++) await useStory();
  const before = await countListeners();
  // Five rounds against a limit of five: if each story left just one listener, the count would
  // reach before + 5 and fail.
  for (let i = 0; i < 5; i++) await useStory();
  // The browser may add one or two.
  await expect.poll(countListeners).toBeLessThan(before + 5);
});
