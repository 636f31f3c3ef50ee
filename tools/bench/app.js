import { chromium } from "playwright";
import { serve } from "../serve.js";
import { findChromium } from "../setup.js";

/** Runs in a page, as the app: stores the requests of the widgets until `answer` is called. */
function actAsApp() {
  /** @type {any} */
  const page = window;
  /** @type {Map<string, string>} */
  const requests = new Map();
  page.QuorvaneAndroid = {
    /** @param {string} text @param {string} id */
    sendRequestToPServer: (text, id) => requests.set(JSON.parse(text).type, id),
  };
  page.answer = (/** @type {string} */ type, /** @type {object} */ reply) =>
    page.quorvane.handlePServerResponse({ ok: true, ...reply }, requests.get(type));
}

/**
 * Opens our pages as an app does, for a measurement. In the page, `answer(type, reply)` replies to the latest request
 * of a type.
 * @template T
 * @param {(openPage: (options?: import("playwright").BrowserContextOptions) => Promise<import("playwright").Page>) => Promise<T>} measure
 */
export async function measureInApp(measure) {
  const [browser, server] = await Promise.all([
    chromium.launch({ executablePath: findChromium() }),
    serve(0),
  ]);
  try {
    return await measure(async (options) => {
      const page = await browser.newPage(options);
      await page.addInitScript(actAsApp);
      await page.goto(`${server.url}second/index.html`);
      return page;
    });
  } finally {
    await Promise.all([browser.close(), server.close()]);
  }
}
