import {
  type Browser,
  type BrowserContext,
  type BrowserContextOptions,
  chromium,
  type Page,
} from "playwright";
import { afterAll, afterEach, beforeAll, beforeEach } from "vitest";
import { serve } from "../../tools/serve.js";
import { findChromium } from "../../tools/setup.js";

/**
 * Chromium prepares pages of its own for the address bar of every window, which take longer than most of ours. This
 * list takes the place of Playwright's, of which the first entry is kept: pages show themselves as soon as they can.
 */
const unusedFeatures = "PaintHolding,WebUIOmniboxPopup,WebUIOmniboxAimPopup,WebUIOmniboxFullPopup";

/** Less than a test has, so that what a page waits for in vain is named. In milliseconds. */
const longestWait = 20_000;

/** The shipped builds. The main journeys of customers are tested with both. */
export const builds = ["primary", "second"];

/** A page with these options is one on a phone. */
export const phone = {
  viewport: { width: 390, height: 844 },
  isMobile: true,
  hasTouch: true,
  userAgent: "Mozilla/5.0 (Linux; Android 14; Pixel 8) AppleWebKit/537.36 Chrome/120.0 Mobile Safari/537.36",
};

/** Serves the built pages and opens them in a browser, for as long as the tests of a file run. */
export function useHost() {
  let browser: Browser;
  let server: Awaited<ReturnType<typeof serve>>;
  /** Those of the present test. What was opened before all tests stays for all. */
  let contexts: BrowserContext[] = [];

  beforeAll(async () => {
    const launched = chromium.launch({
      executablePath: findChromium(),
      args: [`--disable-features=${unusedFeatures}`],
    });
    [browser, server] = await Promise.all([launched, serve(0)]);
  });
  beforeEach(() => {
    contexts = [];
  });
  afterEach(async () => {
    await Promise.all(contexts.map((context) => context.close()));
  });
  afterAll(async () => {
    await Promise.all([browser?.close(), server?.close()]);
  });

  return {
    /** A page that has not gone anywhere yet: the app around it, and the server, can still be changed. */
    async newPage(options?: BrowserContextOptions): Promise<Page> {
      const context = await browser.newContext({ baseURL: server.url, locale: "en-US", ...options });
      context.setDefaultTimeout(longestWait);
      contexts.push(context);
      return context.newPage();
    },
  };
}

/** The address of a host page that asks the sample server on behalf of a customer. */
export function webPage(build: string, parameters: Record<string, string> = {}) {
  const query = new URLSearchParams({
    channel: "web",
    userId: "anna",
    lang: "en",
    pserverUrl: "/quorvane/execute",
    isPredefined: "false",
    ...parameters,
  });
  return `/${build}/web.html?${query}`;
}

/** What the page writes into the browser's console as errors, uncaught ones included. */
export function recordErrors(page: Page) {
  const errors: string[] = [];
  page.on("console", (message) => message.type() === "error" && errors.push(message.text()));
  page.on("pageerror", (error) => errors.push(String(error)));
  return errors;
}

/** What the page asks the server, in order. */
export function recordRequests(page: Page) {
  const requests: Record<string, unknown>[] = [];
  page.on("request", (request) => {
    if (request.method() === "POST") requests.push(request.postDataJSON());
  });
  return requests;
}
