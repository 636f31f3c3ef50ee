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
 * Chromium opens hidden pages for the address bar of each window, which takes longer than most of our pages. This list
 * replaces Playwright's own, of which only the first entry is needed: it lets pages draw as early as possible.
 */
const unusedFeatures = "PaintHolding,WebUIOmniboxPopup,WebUIOmniboxAimPopup,WebUIOmniboxFullPopup";

/** Shorter than the time limit of a test, so that the error names what the page was waiting for. In milliseconds. */
const pageTimeout = 40_000;

/** The shipped builds. The main journeys of customers are tested with both. */
export const builds = ["primary", "second"];

/** Options for a page on a phone. */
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
  /** The pages of the current test. Pages that were opened in `beforeAll` stay open for all tests. */
  let contexts: BrowserContext[] = [];

  beforeAll(async () => {
    const launched = chromium.launch({
      executablePath: findChromium(),
      args: [`--disable-features=${unusedFeatures}`],
      timeout: 120_000,
    });
    [browser, server] = await Promise.all([launched, serve(0)]);
  });
  beforeEach(() => {
    contexts = [];
  });
  afterEach(async () => {
    // A last report may still be on its way to the server of a test.
    const pages = contexts.flatMap((context) => context.pages());
    await Promise.all(pages.map((page) => page.unrouteAll({ behavior: "ignoreErrors" })));
    await Promise.all(contexts.map((context) => context.close()));
  });
  afterAll(async () => {
    await Promise.all([browser?.close(), server?.close()]);
  });

  return {
    /** The full address of a page, for a browser that does not know the server. */
    address: (path: string) => new URL(path, server.url).href,

    /** A new page without an address, so that the test can still change its scripts and the server. */
    async newPage(options?: BrowserContextOptions): Promise<Page> {
      const context = await browser.newContext({ baseURL: server.url, locale: "en-US", ...options });
      context.setDefaultTimeout(pageTimeout);
      contexts.push(context);
      return context.newPage();
    },
  };
}

/** The address of a host page that uses the sample server as the given customer. */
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

/** The card of one insight. A new sample may have the same buttons. */
export const findCard = (page: Page, insightId: string) =>
  page.locator(`#quorv-teaser-template_${insightId}`);

/** Records the errors in the browser's console, including uncaught ones. */
export function recordErrors(page: Page) {
  const errors: string[] = [];
  page.on("console", (message) => message.type() === "error" && errors.push(message.text()));
  page.on("pageerror", (error) => errors.push(String(error)));
  return errors;
}

/** Records the requests of the page to the server. */
export function recordRequests(page: Page) {
  const requests: Record<string, unknown>[] = [];
  page.on("request", (request) => {
    if (request.method() === "POST") requests.push(request.postDataJSON());
  });
  return requests;
}
