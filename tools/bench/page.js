/**
 * Measures in a phone's browser what a customer waits for: from the server's reply to the laid-out page, against the
 * same finished markup in a page with a few plain styles, set at once. The ratio of both, taken in one run, hardly
 * depends on the machine.
 */
import { measureInApp } from "./app.js";

/**
 * @typedef {object} PageCase
 * @property {string} name
 * @property {object} start what starts the widget, apart from its element
 * @property {string} request the type of the request that is answered
 * @property {object} reply
 * @property {string} [plain] other markup to compare with, instead of our own
 * @property {[selector: string, number: number]} count what must be there afterwards
 * @property {{ first?: number, warm?: number }} most the ratios that should not be exceeded
 */

const phone = {
  viewport: { width: 390, height: 844 },
  userAgent: "Mozilla/5.0 (Linux; Android 14; Pixel 8) AppleWebKit/537.36 Chrome/120.0 Mobile Safari/537.36",
};

const plainStyles = `
  body { margin: 0; height: 700px; overflow: auto; font: 16px/1.5 sans-serif }
  article { padding: 16px; border-bottom: 1px solid #ddd }
  h2, p { margin: 0; font-size: inherit }
  svg { display: block }
  button { display: block }`;

/** Runs in the page, as the app that answers the widgets. @param {PageCase & { rounds: number, plainStyles: string }} bench */
function measure({ start, request, reply, plain, count: [selector], rounds, plainStyles }) {
  /** @type {any} */
  const page = window;
  document.body.innerHTML = '<div style="height: 700px"></div><iframe style="width: 100%"></iframe>';
  const [widget, frame] = /** @type {[HTMLElement, HTMLIFrameElement]} */ ([...document.body.children]);
  const plainPage = /** @type {Document} */ (frame.contentDocument);
  plainPage.head.innerHTML = `<style>${plainStyles}</style>`;

  /** @param {() => void} show @param {Element} shown */
  const time = (show, shown) => {
    const start = performance.now();
    show();
    // Reading a size makes the browser lay out the page.
    shown.scrollHeight;
    return performance.now() - start;
  };

  return Array.from({ length: rounds }, () => {
    page.quorvane.startWidget({ el: widget, deviceType: "android", userId: "anna", ...start });
    const ours = time(() => page.answer(request, reply), widget);
    const count = widget.querySelectorAll(selector).length;
    const markup = plain ?? widget.innerHTML;
    const limit = time(() => {
      plainPage.body.innerHTML = markup;
    }, plainPage.body);
    plainPage.body.innerHTML = "";
    return { ours, limit, count };
  });
}

/** @param {number[]} times */
export const median = (times) => [...times].sort((one, other) => one - other)[times.length >> 1] ?? 0;

/** Opens a new page for each first round, and uses it again for the warm rounds. @param {PageCase[]} cases */
export async function measurePages(cases) {
  await measureInApp(async (openPage) => {
    for (const bench of cases) {
      /** @type {{ ours: number, limit: number, count: number }[][]} */
      const runs = [];
      for (let run = 0; run < 7; run++) {
        const page = await openPage(phone);
        runs.push(await page.evaluate(measure, { ...bench, rounds: 15, plainStyles }));
        await page.close();
      }
      const [selector, number] = bench.count;
      const found = runs[0]?.[0]?.count;
      if (found !== number) throw new Error(`${bench.name}: ${found} of ${number} "${selector}" are there`);
      const first = runs.flatMap(([round]) => round ?? []);
      const warm = runs.flatMap((rounds) => rounds.slice(5));
      console.log(
        `${bench.name}: ${describe(first, "first", bench.most.first)}, ${describe(warm, "warm", bench.most.warm)}`,
      );
    }
  });
}

/** @param {{ ours: number, limit: number }[]} rounds @param {string} when @param {number} [most] */
function describe(rounds, when, most) {
  const [ours, limit] = [
    median(rounds.map((round) => round.ours)),
    median(rounds.map((round) => round.limit)),
  ];
  const goal = most === undefined ? "" : `, at most ${most}`;
  return `${when} ${ours.toFixed(1)} ms, ratio ${(ours / limit).toFixed(2)}${goal}`;
}
