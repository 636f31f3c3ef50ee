/*
 * Turns small tables of transactions into the rows that a list shows and compares their names,
 * dates, amounts, pictures and comments. A helper builds each table from columns and merges the
 * configuration of the list's kind with that of the block before converting it. The last test
 * converts tables without a configuration, where the class of the table decides what is formatted.
 */
import { beforeEach, expect, onTestFinished, test } from "vitest";
import { mergeLayers, type PlainMap, settings, storySettings } from "#core";
import { convertTableToObject, StoryModel, type TransactionTable } from "#processing";
import { getConfigObject } from "#story";
import { resetStorySettings } from "./story-settings";

// The tests change the language and other story settings, which would otherwise carry over.
beforeEach(resetStorySettings);

/** The rows of a list in a story. Its block may have its own configuration. */
function listTransactions(
  subType: string,
  columns: Record<string, unknown[]>,
  { configObject = {}, ...rest }: Partial<TransactionTable> = {},
  story = new StoryModel(null),
) {
  const cols = Object.keys(columns);
  // The first column decides how many rows there are. With ids t1 and t2 and a single amount 5 the
  // rows are t1 with 5 and t2 with undefined, and without columns there are no rows.
  const rows = (columns[cols[0] ?? ""] ?? []).map((_, index) => cols.map((name) => columns[name]?.[index]));
  // The block's own configuration is the last layer. Other properties of the table, such as
  // `amountComment`, stay on the table itself.
  const configuration = mergeLayers({}, getConfigObject("tranList", subType), configObject);
  return convertTableToObject({ cols, rows, configObject: configuration, ...rest }, story);
}

test("a transaction has the texts of its list, in the story's language and the currency of its row", () => {
  storySettings.setConfig("lang", "he");
  const rows = listTransactions(
    "amountComment",
    {
      id: ["t1", "t2", "t3"],
      transaction: [{ en: "Corner Market", he: "שוק השכונה" }, { en: "Bakery" }, "ATM"],
      date: ["2026-05-17", "", "2026-05-02T23:30:00"],
      amount: [86.35, 1234567.5, 60],
      currencyCd: ["€", undefined, null],
      mode: ["OUT", "In", "Transfer"],
      category: ["groceries", "dining", null],
      accountNumber: ["*4821", null, "*4821"],
    },
    {
      attributesTypes: [null, null],
      amountComment: "Usually {{Amount usual}}",
    },
    new StoryModel(null, { facts: { usual: 64 } }),
  );
  // The full comparison also fails on an unexpected field. The comment uses the story's fact 64
  // and is written with $, although the amount of the row is in €.
  expect(rows[0]).toEqual({
    txId: "t1",
    txName: "שוק השכונה",
    txDate: expect.stringContaining(">17/05/2026<"),
    txTimeStamp: "2026-05-17",
    txAmount: "€86.35",
    txAccountName: "*4821",
    txIcon: "groceries",
    txMode: "out",
    txAmountComment: "Usually $64",
    txSeparator: "|",
    txCurrency: "€",
    txIconExtension: "svg",
    txAssetType: "category_icons",
    txAssetsOrder: [{ assetName: "category-default", assetType: "category_icons" }],
    txShowAccount: true,
    txShowAmountColors: false,
  });
  // An undefined currency gives € here, while the null of the third row gives $. Known modes
  // become lower case, but Transfer stays as written.
  expect(rows[1]).toMatchObject({ txName: "Bakery", txDate: "", txAmount: "€1,234,567.50", txMode: "in" });
  expect(rows[2]).toMatchObject({ txAmount: "$60.00", txMode: "Transfer", txIcon: "default" });
});

test("a payment that the customer is asked about has its own currency", () => {
  const rows = listTransactions("feedback", { amount: [64.5], currencyCd: ["₪"] });
  expect(rows).toMatchObject([{ txAmount: "₪64.50" }]);
});

test.each([
  ["DD.MM.YYYY", "-###.###,00 @", "17.05.2026", "-1.234,50 €"],
  ["DD/MM/YY", "-### ### @", "17/05/2026", "-1 234,50 €"],
  ["MM/DD/YY", "@ ###’###", "05/17/2026", "-€ 1’234.50"],
  ["YYYY/MM/DD", "@###,###", "2026/05/17", "-€1,234.00", -1234],
  ["YYYY/MM/DD", "@###,###", "2026/05/17", "-¥1,235", "-¥1,234.5"],
  ["YYYY/MM/DD", "-###,###@", "2026/05/17", "-1,235円", -1234.5, "円"],
  ["DD.MM.YYYY", "-###.### @", "17.05.2026", "-1.235 ISK", -1234.5, "ISK"],
])(
  "lists write dates as %s and amounts as %s once the project does",
  (dateFormat, amountFormat, txDate, txAmount, paid = -1234.5, currency = "€") => {
    // These are the project's settings, which the reset before each test does not restore.
    // `onTestFinished` puts them back even if an expectation fails.
    const { dateFormat: date, amountFormat: amount } = settings.getConfigValues();
    onTestFinished(() => settings.setConfig({ dateFormat: date, amountFormat: amount }));
    settings.setConfig({ dateFormat, amountFormat });
    storySettings.useProjectSettings();
    storySettings.setConfig("supportHtmlTagInProcessor", false);
    const cells = { date: ["2026-05-17"], amount: [paid], currencyCd: [currency] };
    const [row] = listTransactions("basic", cells);
    expect(row).toMatchObject({ txDate: expect.stringContaining(`>${txDate}<`), txAmount });
  },
);

const all = { icon: "corner-market", category: "GROCERIES", mode: "OUT" };
const categoryOrNone = { visualElements: ["CG", "no-icons"] };

// The expected text starts with the type and name of the first picture, followed by the fallbacks
// in order. An empty icon is skipped in favour of the category, a null category becomes default,
// and the kind basic ignores both icon and mode. The last two cases end in the block's own
// fallback, no-icons.
test.each<[subType: string, cells: PlainMap, order: string, options?: PlainMap]>([
  ["dateAndAmountComment", all, "logos/corner-market, GROCERIES, out, category-default"],
  ["dateAndAmountComment", { ...all, icon: "" }, "category_icons/GROCERIES, out, category-default"],
  ["basic", all, "category_icons/GROCERIES, category-default"],
  ["basic", { category: null }, "category_icons/default, category-default"],
  ["basic", all, "category_icons/GROCERIES, no-icons", categoryOrNone],
  ["basic", {}, "category_icons/no-icons, no-icons", categoryOrNone],
])(
  "a list of the kind %s tries the pictures of %o in the order %s",
  (subType, cells, order, configOptions = {}) => {
    // Each cell becomes a column of one row. The id comes first and so guarantees a row even when
    // there are no other cells.
    const columns = Object.fromEntries(
      Object.entries({ id: 1, ...cells }).map(([key, cell]) => [key, [cell]]),
    );
    const [row] = listTransactions(subType, columns, { configObject: { configOptions } });
    const others = row?.txAssetsOrder?.map(({ assetName }) => assetName) ?? [];
    expect([`${row?.txAssetType}/${row?.txIcon}`, ...others].join(", ")).toBe(order);
  },
);

// One token without a value empties the whole comment, even if another token has one. A text
// without braces is evaluated only if all of it is an expression, as with "Date due" but not "Due
// Date tomorrow". Quotes around a word are removed, apostrophes inside words are kept.
test.each([
  ["Paid {{Amount amount}}", "Paid $12"],
  ["{{Date due format='MM/DD'}}: {{Amount amount}}", "06/01: $12"],
  ["From {{accountNumber}}", ""],
  ["From {{accountNumber}} on {{Date due}}", ""],
  ["Due {{Date lost}}", ""],
  ["{{trend}}", "twice as much"],
  ["{{'refund'}}", "refund"],
  ["amount", "12"],
  ["accountNumber", ""],
  ["Date due", "06/01/2026"],
  ["Due Date tomorrow", "Due Date tomorrow"],
  ["Don't worry, it's yours", "Don't worry, it's yours"],
  ["Marked 'late'", "Marked late"],
])('the comment "%s" becomes "%s"', (amountComment, expected) => {
  const story = new StoryModel(null, {
    expressions: { trend: "factor + ' as much'" },
    facts: { factor: "twice" },
  });
  const columns = { amount: [12], due: ["2026-06-01"], accountNumber: [null] };
  const [row] = listTransactions("amountComment", columns, { amountComment }, story);
  expect(row?.txAmountComment).toBe(expected);
});

test("without a configuration rows keep their columns, and the class says which of them are dates and amounts", () => {
  // `attributesTypes` covers only the first column. The rows of Salary and Ferry are one cell
  // short, so their currency is undefined.
  const table = {
    cols: ["transaction", "amount", "balance", "currencyCd"],
    rows: [
      [{ en: "Rent", he: "שכירות" }, 900, 1100.5, "€"],
      ["Salary", 3250, 4350.5],
      ["Gym", 45, 4305.5, ""],
      ["Ferry", "£45.00", 4260.5],
    ],
    attributesTypes: ["PText"],
  };
  // Rows without a currency, or with an empty one, are written in €. An amount that is already a
  // text keeps its own sign, as £45.00 does, and names keep both languages.
  expect(convertTableToObject({ ...table, class: "quorv-txlist3" })).toEqual([
    { transaction: { en: "Rent", he: "שכירות" }, amount: "€900.00", balance: "€1,100.50", currencyCd: "€" },
    { transaction: "Salary", amount: "€3,250.00", balance: "€4,350.50", currencyCd: undefined },
    { transaction: "Gym", amount: "€45.00", balance: "€4,305.50", currencyCd: "" },
    { transaction: "Ferry", amount: "£45.00", balance: "€4,260.50", currencyCd: undefined },
  ]);
  // Without the class `amount` is still formatted, but `balance` stays a number.
  expect(convertTableToObject(table)[0]).toMatchObject({ amount: "€900.00", balance: 1100.5 });
});
