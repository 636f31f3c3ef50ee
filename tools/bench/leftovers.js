/** Measures how much memory an opened story leaves behind when the next one has taken its place. */
import { chromium } from "playwright";
import { serve } from "../serve.js";
import { findChromium } from "../setup.js";
import { story } from "./story.js";

/** Runs in the page. @param {{ start: object, request: string, reply: object, times: number }} bench */
function openStories({ start, request, reply, times }) {
  /** @type {any} */
  const page = window;
  let requestId = "";
  page.QuorvaneAndroid = {
    /** @param {string} text @param {string} id */
    sendRequestToPServer(text, id) {
      if (JSON.parse(text).type === request) requestId = id;
      else setTimeout(() => page.quorvane.handlePServerResponse({ ok: true }, id));
    },
  };
  for (let i = 0; i < times; i++) {
    page.quorvane.startWidget({ el: document.body, deviceType: "android", userId: "anna", ...start });
    page.quorvane.handlePServerResponse({ ok: true, ...structuredClone(reply) }, requestId);
  }
}

export async function measureLeftovers() {
  const [browser, server] = await Promise.all([
    chromium.launch({ executablePath: findChromium() }),
    serve(0),
  ]);
  try {
    const page = await browser.newPage();
    await page.goto(`${server.url}second/index.html`);
    const tools = await page.context().newCDPSession(page);
    const openAndWeigh = async (/** @type {number} */ times) => {
      await page.evaluate(openStories, { ...story, times });
      await page.waitForTimeout(1000);
      await tools.send("HeapProfiler.collectGarbage");
      return (await tools.send("Runtime.getHeapUsage")).usedSize;
    };
    const before = await openAndWeigh(20);
    const stories = 100;
    const left = ((await openAndWeigh(stories)) - before) / stories / 1024;
    console.log(`left behind by an opened story: ${left.toFixed(1)} KB, at most 2`);
  } finally {
    await Promise.all([browser.close(), server.close()]);
  }
}
