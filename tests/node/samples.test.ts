/*
 * Checks that the sample insights agree with themselves and with each other: in all languages,
 * between a card and its story, and between stories that mention the same payment or total. Each
 * story is opened with optional choices and processed completely, after which a test looks up
 * blocks by id or evaluates an expression in its model. Small helpers turn tables into objects and
 * written amounts back into numbers, so that displayed texts can be compared with data.
 */
import { beforeEach, expect, test } from "vitest";
import { type BlockLayout, Expression, type ProcessingOptions, StoryProcessor } from "#processing";
import { resetStorySettings } from "./processing/story-settings";

type Row = Record<string, unknown>;

interface Sample {
  lang?: string;
  insight: { teaserBlocks?: Row[] };
  /** A card in another language has the name of the sample with its story instead. */
  story?: string | (ProcessingOptions & { text?: ProcessingOptions["texts"] });
}

/**
 * Loading eagerly makes the samples available while the tests are being declared, which
 * `test.each` needs for its list of names.
 */
const files = import.meta.glob<Sample>("../../samples/insights/*.json", { eager: true, import: "default" });
const samples = Object.fromEntries(
  Object.entries(files).map(([file, sample]) => [file.replace(/.*\/|\.json$/g, ""), sample]),
);

beforeEach(resetStorySettings);

/** All dialogs of a sample's story after these choices. */
function open(name: string, choices: Row = {}, lang = "en") {
  const story = samples[name]?.story;
  // A card in another language has only a name here and cannot be opened itself.
  if (typeof story !== "object") throw new Error(`The sample "${name}" has no story`);
  const processor = StoryProcessor.getInstance();
  processor.start({ ...story, texts: story.text, customizationOptions: { lang } });
  // The choices are set after the start, which receives the story, and before `process`, so the
  // blocks below already reflect them.
  for (const [variable, value] of Object.entries(choices)) processor.model.setVarValue(variable, value);
  const blocks = processor.process().flatMap(({ columns }) => columns.flatMap((column) => column.blocks));
  return {
    blocks,
    // The cast hides that nothing may be found. A wrong id therefore fails where the result is
    // used.
    find: (id: string) =>
      blocks.find((block) => block.id === id) as BlockLayout & Record<"options" | "series", Row[]>,
    read: (expression: string) => new Expression(expression).eval(processor.model),
  };
}

const rowsOf = (table: unknown): Row[] => {
  // `Object` turns null and undefined into an empty object, so anything that is not a table gives
  // no rows. Columns id and amount with the row t1, 5 become one object with these two fields.
  const { cols = [], rows = [] } = Object(table) as { cols?: string[]; rows?: unknown[][] };
  return rows.map((row) => Object.fromEntries(cols.map((name, i) => [name, row[i]])));
};

/** What is written in a card or block. */
const textOf = (part: unknown): string =>
  typeof part === "object"
    ? Object.values(part ?? {})
        .map(textOf)
        .join(" ")
    : String(part).replace(/<.*?>/g, "");

/**
 * "$1,433 in 3 shops" gives 1433 and 3. Signs are lost, so only the size of a figure is compared.
 */
const numbersIn = (part: unknown) =>
  (textOf(part).match(/\d[\d,]*(\.\d+)?/g) ?? []).map((text) => Number(text.replaceAll(",", "")));

/** An amount as customers read it, perhaps rounded. */
const amountIn = (text: unknown) => Number(String(text).replace(/[$,]/g, ""));

/**
 * Adds in cents and rounds once at the end, so 0.1 and 0.2 give exactly 0.3 and the results can be
 * compared with `toBe`.
 */
const sum = (amounts: unknown[]) =>
  Math.round(amounts.reduce<number>((total, amount) => total + 100 * Number(amount), 0)) / 100;

test.each(Object.keys(samples))("%s has the same figures in each language", (name) => {
  const { lang, insight, story } = samples[name] as Sample;
  // Sorted, because languages may put the same figures in a different order.
  const figuresOf = (part: unknown) => numbersIn(part).sort((one, other) => one - other);
  if (typeof story === "object") {
    // The languages are those of the texts under `title`, and the first one is the reference for
    // the others.
    const [first, ...others] = Object.keys(story.text?.title ?? {});
    const figures = figuresOf(open(name, {}, first).blocks);
    for (const other of others) expect(figuresOf(open(name, {}, other).blocks)).toEqual(figures);
  } else if (story && name === `${story}-${lang}`) {
    expect(figuresOf(insight.teaserBlocks)).toEqual(figuresOf(samples[story]?.insight.teaserBlocks));
  }
});

test("a payment has the same amount wherever it appears", () => {
  // Stories that are missing or only a name have no facts, and `Object` turns that into an empty
  // list instead of an error.
  const facts = Object.values(samples).flatMap(({ story }) => Object.values(Object(Object(story).facts)));
  const payments = facts.flatMap(rowsOf).filter(({ id, date, amount }) => id && date && amount);
  // For a repeated id and date the last amount wins. The loop then compares every occurrence with
  // it, so a single deviation is enough to fail.
  const amounts = Object.fromEntries(payments.map(({ id, date, amount }) => [`${id}, ${date}`, amount]));
  // Id and date are part of the comparison only so that a failure names the payment.
  for (const { id, date, amount } of payments)
    expect([id, date, amount]).toEqual([id, date, amounts[`${id}, ${date}`]]);
});

test.each([
  ["accounts", "accounts.first('balance')", "payday", "account"],
  ["accounts", "accounts.last('balance')", "savings-quiz", "savings.last('balance')"],
  ["accounts", "paid.filter('category', 'groceries').sum('amount')", "groceries", "spent"],
  ["april", "kept", "in-and-out", "months.last('kept')"],
  ["april", "kept", "money-quiz", "kept"],
  ["april", "spending.filter('category', 'dining').first('amount')", "dining", "months.last('amount')"],
  ["april", "spending.filter('category', 'groceries').first('amount')", "money-quiz", "groceries"],
  ["bills", "bills.last('amount')", "electricity", "bills.last('amount')"],
  ["bills", "bills.sum('amount')", "salary", "rent + bills"],
  ["budgets", "budgets.first('spent')", "groceries", "spent"],
  [
    "dearer-subscription",
    "payments.first('amount')",
    "subscriptions",
    "subscriptions.max('price').first('price')",
  ],
])("%s has %s, and %s has the same as %s", (one, figure, other, sameFigure) => {
  // `toBeCloseTo` tolerates differences below half a cent, which sums of decimal amounts can have.
  expect(open(one).read(figure)).toBeCloseTo(Number(open(other).read(sameFigure)));
});

test.each([
  ["accounts", "cameIn"],
  ["accounts", "wentOut"],
  ["april", "utils.formatAmount(kept, sign)"],
  ["bills", "utils.formatAmount(bills.sum('amount'), sign)"],
  ["budgets", "leftShown"],
  ["dearer-subscription", "nowShown"],
  ["dining", "april"],
  ["electricity", "utils.formatAmount(bills.last('amount'), sign)"],
  ["groceries", "aboveUsual"],
  ["in-and-out", "utils.formatAmount(months.sum('kept'), sign)"],
  ["payday", "aDay"],
  ["payday", "utils.formatAmount(free, sign, '###,###.00')"],
  ["salary", "utils.formatAmount(salary, sign, '###,###.00')"],
  ["subscriptions", "utils.formatAmount(subscriptions.sum('price'), sign, '###,###.00')"],
])("the card of %s has the figure of its story: %s", (name, figure) => {
  // Tags are removed before the search, so markup inside a text cannot split a figure. The figure
  // has to appear exactly as the story formats it.
  expect(textOf(samples[name]?.insight.teaserBlocks)).toContain(open(name).read(figure));
});

test("the balances of the accounts add up to that of all", () => {
  const balances = open("accounts")
    .find("accounts")
    .options.map(({ text }) => amountIn(text));
  // The last option stands for all accounts together, so it is left out of the sum and serves as
  // the expected total.
  expect(sum(balances.slice(0, -1))).toBe(balances.at(-1));
});

test("in each month the payments to a shop add up to its card, and the cards to the month", () => {
  for (const { category: month, value } of open("groceries").find("same-days").series) {
    // The story is opened anew for each month, and below for each shop, with the option itself as
    // the choice.
    const shops = open("groceries", { month }).find("shops-of-the-month").options;
    for (const shop of shops) {
      const payments = rowsOf(open("groceries", { month, shop }).find("payments-there"));
      const found = [sum(payments.map(({ amount }) => amount)), payments.length];
      // `text3` holds the amount and `text4` the number of payments, so their figures line up with
      // the sum and the count. Month and shop are repeated to identify a failure.
      expect([month, shop.id, ...found]).toEqual([month, shop.id, ...numbersIn([shop.text3, shop.text4])]);
    }
    expect(sum(shops.map(({ text3 }) => amountIn(text3)))).toBe(value);
  }
});

test("a week has all payments that the accounts have for these days", () => {
  const { facts } = Object(samples.accounts?.story);
  const ofMay = rowsOf(facts.paid).filter(({ mode }) => mode === "out");
  /** The payments on the days from the first to the last of others. */
  const during = (others: Row[], payments: Row[]) => {
    // The dates are sorted and compared as texts. Without any payments both limits are empty, and
    // nothing lies between them.
    const days = others.map(({ date }) => String(date)).sort();
    const [first = "", last = ""] = [days[0], days.at(-1)];
    return payments.filter(({ date }) => String(date) >= first && String(date) <= last).map(({ id }) => id);
  };
  for (const week of open("two-purchases").find("weeks").options) {
    const ofWeek = rowsOf(open("two-purchases", { week }).find("payments"));
    // Each side is cut to the days that the other covers, so a week that reaches beyond the
    // accounts' list is compared only where they overlap.
    expect(during(ofMay, ofWeek)).toEqual(during(ofWeek, ofMay));
  }
});

test("what came in less what went out was kept, and the chart has all months in a row", () => {
  const story = open("in-and-out");
  const kept = story.find("kept").series.map(({ label }) => amountIn(label));
  const differences = story.find("in-and-out").series.map((month) => {
    // Relies on the order of the fields: the first column is what came in, the second what went
    // out.
    const [cameIn = 0, wentOut = 0] = Object.values(month).map((column) => amountIn(Object(column).label));
    return sum([cameIn, -wentOut]);
  });
  // The chart is expected to show only the months after the last negative one. For kept amounts 5,
  // -2, 3, 4 the last -1 is at index 1, so the slice starts at 2 and leaves 3 and 4. Without a
  // negative month the index is -1 and all are kept.
  expect(differences).toEqual(kept.slice(kept.map(Math.sign).lastIndexOf(-1) + 1));
});

test("the subscription that is due next stands first", () => {
  const days = open("subscriptions")
    .find("subscriptions")
    .options.map(({ next }) => next);
  // Sorting works in place, so without the copy the list would be compared with itself.
  expect(days).toEqual([...days].sort());
});
