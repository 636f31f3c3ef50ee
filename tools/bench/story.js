/** A story of 30 dialogs with 4 blocks each: a heading, a sentence, a list of payments and buttons. */
const dialogCount = 30;
/**
 * Each id names a dialog, keys its texts and is the target of the dialog before it. After d29
 * there is no next id, so the last dialog's `next` is undefined.
 */
const ids = Array.from({ length: dialogCount }, (_, index) => `d${index}`);

const cols = ["id", "transaction", "date", "amount", "accountNumber", "category", "mode"];
/**
 * The cells follow the order of `cols`, so a change to one needs the same change in the other. Row
 * 2 is t2, Shop 2, with an amount of 14. All dialogs list these same four rows.
 */
const rows = Array.from({ length: 4 }, (_, index) => [
  `t${index}`,
  `Shop ${index}`,
  "2026-05-18",
  12 + index,
  "*4821",
  "groceries",
  "out",
]);

/**
 * The keys are what the blocks give as `txt`, and `spent` is looked up among the facts. The
 * refresh measurement replaces the facts and supplies `payments` and `spent` as expressions, so
 * renaming either means changing it there too.
 */
const texts = {
  heading: "Your month",
  sentence: "You spent {{Amount spent}} on groceries, a little more than usual.",
  yes: "Show me more",
  no: "Not now",
};

/** @param {string} id @param {number} index */
const dialog = (id, index) => ({
  id,
  next: ids[index + 1] && { target: ids[index + 1] },
  blocks: [
    { type: "txt", class: "quorv-H4", txt: "heading" },
    { type: "txt", txt: "sentence" },
    { type: "tranList", src: "payments" },
    {
      type: "buttons",
      options: [
        { id: "yes", txt: "yes" },
        { id: "no", txt: "no" },
      ],
    },
  ],
});

/** @type {import("./page.js").PageCase} */
export const story = {
  name: `a story of ${dialogCount} dialogs`,
  start: { widgetType: "story-widget", insightId: "i1" },
  request: "getInsightDetails",
  reply: {
    story: { storyId: "month", dialogs: ids.map(dialog) },
    text: Object.fromEntries(ids.map((id) => [id, { en: texts }])),
    facts: { payments: { type: "PTable", cols, rows }, spent: 120 },
  },
  count: [".pstory-dialog-frame", dialogCount],
  most: { first: 1, warm: 0.8 },
};
