/*
 * Starts a local server for the sample extensions and a Chromium browser, and returns functions
 * that open pages there and shut both down.
 */
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { chromium, type Page } from "playwright";
import { serveExtensions } from "../../../extension-launcher/sample/server.js";
import { findChromium } from "../../../tools/setup.js";

/** Serves the sample host with its extensions, and opens pages of it in a real browser. */
export async function startSampleHost() {
  // Port 0 lets the system choose a free port, which is read below once the server listens.
  const server = createServer((request, response) =>
    serveExtensions(request, response, () => response.writeHead(404).end()),
  ).listen(0, "localhost");
  const browser = await chromium.launch({ executablePath: findChromium() });
  // The server may have begun to listen while the browser started. Waiting for the event alone
  // would then never end.
  await new Promise((resolve) => (server.listening ? resolve(null) : server.once("listening", resolve)));
  const { port } = server.address() as AddressInfo;

  return {
    async open(path: string, prepare?: (page: Page) => Promise<unknown>) {
      const page = await browser.newPage({ viewport: { width: 390, height: 700 } });
      // Runs before the navigation, so that init scripts and routes apply to the first load.
      await prepare?.(page);
      await page.goto(`http://localhost:${port}${path}`);
      return page;
    },
    async close() {
      await browser.close();
      server.close();
    },
  };
}
