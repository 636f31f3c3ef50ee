/**
 * Measures how long a story takes to update after a customer has corrected a transaction, compared with the time to
 * open it. Each dialog sums up and lists some of 1,000 transactions.
 */
import { measureInApp } from "./app.js";
import { median } from "./page.js";
import { story } from "./story.js";

const categories = ["groceries", "dining", "travel", "health", "gifts"];
const cols = ["id", "week", "transaction", "date", "amount", "category"];
const rows = Array.from({ length: 1_000 }, (_, id) => [
  id,
  id % 250,
  `Shop ${id}`,
  "2026-05-18",
  id,
  categories[id % 5],
]);

const reply = {
  ...story.reply,
  expressions: {
    payments: "paid.filter('week', 7)",
    spent: "paid.filter('category', 'travel').sum('amount')",
  },
  facts: { paid: { type: "PTable", cols, rows } },
};

/** Runs in the page. @param {{ start: object, request: string, reply: object, rounds: number }} bench */
function measure({ start, request, reply, rounds }) {
  /** @type {any} */
  const page = window;
  document.body.innerHTML = '<div style="height: 700px"></div>';
  const widget = /** @type {HTMLElement} */ (document.body.firstElementChild);
  const { prototype } = page.Quorvane.story.PStory;
  const { start: startStory } = prototype;
  /** @type {any} */
  let story;
  prototype.start = function (/** @type {unknown[]} */ ...parameters) {
    story = this;
    startStory.apply(this, parameters);
  };
  /** @param {() => void} show */
  const time = (show) => {
    const start = performance.now();
    show();
    widget.scrollHeight;
    return performance.now() - start;
  };
  return Array.from({ length: rounds }, () => {
    page.quorvane.startWidget({ el: widget, deviceType: "android", userId: "anna", ...start });
    const opened = time(() => page.answer(request, reply));
    return { opened, refreshed: time(() => story.refresh()) };
  });
}

export async function measureRefresh() {
  await measureInApp(async (openPage) => {
    const page = await openPage();
    const { start, request } = story;
    const times = await page.evaluate(measure, { start, request, reply, rounds: 15 });
    const [opened, refreshed] = [
      median(times.map((round) => round.opened)),
      median(times.map((round) => round.refreshed)),
    ];
    console.log(
      `a corrected story: ${refreshed.toFixed(1)} ms, opened in ${opened.toFixed(1)} ms, ` +
        `ratio ${(refreshed / opened).toFixed(2)}, at most 1`,
    );
  });
}
