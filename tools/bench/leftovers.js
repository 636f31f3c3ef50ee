/** Measures how much memory a story leaves behind after another one has replaced it. */
import { measureInApp } from "./app.js";
import { story } from "./story.js";

/** Runs in the page. @param {{ start: object, request: string, reply: object, times: number }} bench */
function openStories({ start, request, reply, times }) {
  /** @type {any} */
  const page = window;
  const { sendRequestToPServer } = page.QuorvaneAndroid;
  page.QuorvaneAndroid.sendRequestToPServer = (/** @type {string} */ text, /** @type {string} */ id) => {
    if (JSON.parse(text).type === request) sendRequestToPServer(text, id);
    else setTimeout(() => page.quorvane.handlePServerResponse({ ok: true }, id));
  };
  for (let i = 0; i < times; i++) {
    page.quorvane.startWidget({ el: document.body, deviceType: "android", userId: "anna", ...start });
    page.answer(request, structuredClone(reply));
  }
}

export async function measureLeftovers() {
  await measureInApp(async (openPage) => {
    const page = await openPage();
    const tools = await page.context().newCDPSession(page);
    const openAndMeasure = async (/** @type {number} */ times) => {
      await page.evaluate(openStories, { ...story, times });
      await page.waitForTimeout(1000);
      await tools.send("HeapProfiler.collectGarbage");
      return (await tools.send("Runtime.getHeapUsage")).usedSize;
    };
    const before = await openAndMeasure(20);
    const stories = 100;
    const left = ((await openAndMeasure(stories)) - before) / stories / 1024;
    console.log(`left behind by an opened story: ${left.toFixed(1)} KB, at most 2`);
  });
}
