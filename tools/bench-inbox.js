/**
 * Measures a long inbox on a phone: 200 cards from the server's reply to the laid-out page, against the same finished
 * markup set at once and laid out. The ratio of both, taken in one run, hardly depends on the machine.
 */
import { chromium } from "playwright";
import { buildAll } from "./build.js";
import { serve } from "./serve.js";
import { findChromium } from "./setup.js";

const cardCount = 200;
const statuses = ["new", "unread", "read"];

const insights = Array.from({ length: cardCount }, (_, index) => ({
  id: `insight-${index}`,
  status: statuses[index % 3],
  highlighted: index % 4 === 0,
  teaserTemplate: "simpleText",
  teaserBlocks: [
    { blockId: "date", type: "date-box", date: "2026-05-18" },
    { blockId: "title", type: "text", text: `Insight ${index}` },
    {
      blockId: "teaser-text",
      type: "text",
      text: "This month is already above your usual, by a few dollars.",
    },
  ],
}));

/** Runs in the page, as the app that answers the widgets. @param {object[]} insights */
function measure(insights) {
  /** @type {any} */
  const page = window;
  let requestId = "";
  page.QuorvaneAndroid = {
    /** @param {string} request @param {string} id */
    sendRequestToPServer(request, id) {
      if (JSON.parse(request).type === "getInboxInsights") requestId = id;
    },
  };
  document.body.innerHTML = '<div style="height: 100vh"></div>';
  const place = document.body.firstElementChild;
  const find = (/** @type {string} */ name) =>
    /** @type {Element} */ (place?.querySelector(`.quorv-multi-teaser-${name}`));

  /** @param {() => void} show */
  const time = (show) => {
    const start = performance.now();
    show();
    // Asking for a size makes the browser lay the page out.
    find("wrapper").scrollHeight;
    return performance.now() - start;
  };

  return Array.from({ length: 30 }, () => {
    page.quorvane.startWidget({ el: place, deviceType: "android", userId: "anna", filter: false });
    const widget = time(() => page.quorvane.handlePServerResponse({ ok: true, insights }, requestId));
    const list = find("template");
    const markup = list.innerHTML;
    list.innerHTML = "";
    const byHand = time(() => {
      list.innerHTML = markup;
    });
    return { widget, byHand, cards: list.childElementCount };
  });
}

await buildAll();
const [browser, server] = await Promise.all([chromium.launch({ executablePath: findChromium() }), serve(0)]);
try {
  const page = await browser.newPage({ viewport: { width: 390, height: 844 } });
  await page.goto(`${server.url}second/index.html`);
  const rounds = await page.evaluate(measure, insights);
  if (rounds.some(({ cards }) => cards !== cardCount)) throw new Error("Some cards are missing");
  // The first rounds warm the page up, and others use the machine too.
  const least = (/** @type {"widget" | "byHand"} */ way) =>
    Math.min(...rounds.slice(10).map((round) => round[way]));
  const [widget, byHand] = [least("widget"), least("byHand")];
  console.log(`${cardCount} cards: ${widget.toFixed(1)} ms, as finished markup ${byHand.toFixed(1)} ms`);
  console.log(`ratio ${(widget / byHand).toFixed(2)}`);
} finally {
  await Promise.all([browser.close(), server.close()]);
}
