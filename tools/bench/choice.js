/** Measures how long a story takes to update all its figures after a swipe to another account. */
import { measureInApp } from "./app.js";
import { story } from "./story.js";

const { reply, request, start } = story;
const { story: definition, text, facts } = /** @type {any} */ (reply);

const selector = { type: "account-selector", var: "account", src: "accounts", accountText: "name" };
const accounts = {
  type: "PTable",
  cols: ["id", "name", "accountType"],
  rows: ["main", "savings", "card"].map((id) => [id, id, "checking"]),
};
const dialogs = [
  { id: "accounts", next: { target: definition.dialogs[0].id }, blocks: [selector] },
  ...definition.dialogs,
];
const choice = {
  start,
  request,
  reply: {
    story: { ...definition, dialogs },
    text: { ...text, accounts: { en: { name: "{{name}}" } } },
    facts: { ...facts, accounts },
  },
};

/** Runs in the page, as the app that answers the widgets. @param {typeof choice} choice */
function swipe({ start, request, reply }) {
  /** @type {any} */
  const page = window;
  document.body.innerHTML = '<div style="height: 700px"></div>';
  page.quorvane.startWidget({
    el: document.body.firstChild,
    deviceType: "android",
    userId: "anna",
    ...start,
  });
  page.answer(request, reply);
  const row = /** @type {HTMLElement} */ (document.querySelector(".quorv-new-carousel-wrapper"));
  const touch = (/** @type {string} */ type, /** @type {number} */ clientX) =>
    row.dispatchEvent(
      new PointerEvent(type, { pointerType: "touch", isPrimary: true, bubbles: true, clientX }),
    );

  return Array.from({ length: 20 }, (_, round) => {
    const lastDialog = document.querySelector(".pstory-dialog-frame:last-child");
    const [from, to] = round % 2 ? [100, 300] : [300, 100];
    touch("pointerdown", from);
    touch("pointermove", to);
    const start = performance.now();
    touch("pointerup", to);
    // Reading a size makes the browser lay out the page.
    row.scrollHeight;
    const time = performance.now() - start;
    if (lastDialog?.isConnected) throw new Error("The story has not followed the swipe");
    return time;
  });
}

export async function measureChoice() {
  await measureInApp(async (openPage) => {
    const page = await openPage({ viewport: { width: 390, height: 844 } });
    const times = (await page.evaluate(swipe, choice)).sort((one, other) => one - other);
    const median = times[times.length >> 1] ?? 0;
    console.log(`a swipe above ${dialogs.length - 1} dialogs: ${median.toFixed(1)} ms, at most 60`);
  });
}
