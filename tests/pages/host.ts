import { type Browser, type BrowserContextOptions, chromium, type Page } from "playwright";
import { afterAll, beforeAll } from "vitest";
import { serve } from "../../tools/serve.js";
import { findChromium } from "../../tools/setup.js";

/** Serves the built pages and opens them in a browser, for as long as the tests of a file run. */
export function useHost() {
  let browser: Browser;
  let server: Awaited<ReturnType<typeof serve>>;

  beforeAll(async () => {
    [browser, server] = await Promise.all([chromium.launch({ executablePath: findChromium() }), serve(0)]);
  });

  afterAll(async () => {
    await Promise.all([browser?.close(), server?.close()]);
  });

  return {
    /** A page that has not gone anywhere yet: the app around it, and the server, can still be changed. */
    async newPage(options?: BrowserContextOptions): Promise<Page> {
      const context = await browser.newContext({ baseURL: server.url, locale: "en-US", ...options });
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

/** What the page asks the server, in order. */
export function hearRequests(page: Page) {
  const requests: Record<string, unknown>[] = [];
  page.on("request", (request) => {
    if (request.method() === "POST") requests.push(request.postDataJSON());
  });
  return requests;
}
