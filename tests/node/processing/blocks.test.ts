/*
 * Runs small stories through a StoryProcessor and checks the layouts, variable values and log
 * lines that come out. The usual path is draw, which opens a story of one dialog and processes its
 * block 0; tests with several steps keep the processor that open returns and go on calling it, so
 * that a choice made in one call can show in the next. Expected layouts are mostly partial,
 * compared with toMatchObject, which still demands equal lengths of arrays. The configuration and
 * the spy on console.error are shared by the tests and set up again before each one.
 */
import { afterEach, beforeEach, expect, type MockInstance, test, vi } from "vitest";
import { quorvane, type ReplyCallback, type ServerProxy, settings, storySettings } from "#core";
import {
  type BlockDefinition,
  type ColumnBoxLayout,
  type ProcessingOptions,
  processorNames,
  StoryProcessor,
} from "#processing";
import type { CalendarLayout } from "../../../src/blocks/calendar/processor";
import { freeze, resetStorySettings } from "./story-settings";

let logged: MockInstance<typeof console.error>;

beforeEach(() => {
  resetStorySettings();
  logged = vi.spyOn(console, "error").mockReturnValue();
});

// The proxy sits on the shared quorvane object, so one that a test sets would otherwise still
// receive the requests of later tests.
afterEach(() => {
  quorvane.pserverProxy = undefined;
});

/**
 * Each row lists its cells in the order of cols. Without rows the result is an empty table, not a
 * missing fact, and no column gets a type, so numbers and texts reach the blocks as they are
 * written here.
 */
const table = (cols: string[], ...rows: unknown[][]) => ({ type: "PTable", cols, rows });

/**
 * The story is left out because open builds it, and texts becomes a flat map from key to text,
 * which open files under its one dialog and English. The other options go to start as they are.
 */
interface StoryData extends Omit<ProcessingOptions, "story" | "texts"> {
  texts?: Record<string, string>;
}

/** A story of one dialog. */
function open(blocks: BlockDefinition[], { texts = {}, ...data }: StoryData = {}) {
  const processor = StoryProcessor.getInstance();
  // The dialog id has to match the key of the texts below and the id that draw passes on. Both ids
  // also appear in the log lines that a later test takes apart.
  const story = freeze({ storyId: "bill", dialogs: [{ id: "only", blocks }] });
  processor.start({ story, texts: { only: { en: texts } }, ...data });
  return processor;
}

/**
 * Each call starts the story again, so a test that compares two drawings of the same running story
 * has to use open instead.
 */
const draw = (block: BlockDefinition, data?: StoryData) => open([block], data).processBlockConfig("only", 0);

const options = [{ id: 1 }, { id: 2 }];

test.each([
  ["2", [false, true]],
  [2, [false, true]],
  [{ id: 2 }, [false, true]],
  [undefined, [false, false]],
])("the option that is selected by %j", (selected, expected) => {
  const processor = open([{ type: "buttons", var: "choice", selected, options }]);
  // The ids are rebuilt from the positions: [false, true] stands for option 1 not selected and
  // option 2 selected.
  expect(processor.processBlockConfig("only", 0)).toMatchObject({
    options: expected.map((isSelected, i) => ({ id: i + 1, selected: isSelected })),
  });
  // Whether 2 is given as text, number or object, the variable ends up with an option object whose
  // id is the number 2. Without a selection it is null, and undefined would fail here.
  const chosen = selected && { id: 2 };
  expect(processor.getModel().getVarValue("choice")).toEqual(chosen ? expect.objectContaining(chosen) : null);
});

test.each(["shops.first('id')", "shops.first()"])("without rows, %s chooses nothing", (text) => {
  // The default is an expression that finds no row, once asking for a column and once for the row
  // itself. Neither result may match an option or end up in the variable.
  const block = { type: "buttons", var: "choice", default: text, options };
  const story = open([block], { facts: { shops: table(["id", "name"]) } });
  story.processBlockConfig("only", 0);
  expect(story.getModel().getVarValue("choice")).toBeNull();
});

test.each([
  ["bar-chart", "5", 4],
  ["pie-chart", "5", 3],
  ["bar-chart", "", null],
  ["pie-chart", "", null],
])("a story whose %s has the default %j, which is not in the data, goes on with %j", (type, start, shown) => {
  const axes = { src: "paid", x: "month", y: "amount", sliceName: "month", sliceValue: "amount" };
  const block = { ...axes, type, var: "month", varSource: "month", default: start };
  // The months are 2, 3 and 4, so a default of 5 matches none. The bar chart then takes the last
  // row, month 4, and the pie chart the largest slice, month 3 with 45.
  const story = open([block], { facts: { paid: table(["month", "amount"], [2, 10], [3, 45], [4, 20]) } });
  story.processBlockConfig("only", 0);
  expect(story.getModel().getVarValue("month")).toBe(shown);
});

test("a ring whose largest slice has no name chooses nothing, since its default would be a name", () => {
  const axes = { src: "paid", sliceName: "name", sliceValue: "amount", varSource: "name" };
  const block = { ...axes, type: "pie-chart", var: "name", default: "paid.first('name')" };
  // The largest slice is rent with 45, and its name is null. The variable has to stay null; moving
  // on to the next slice would give Groceries.
  const paid = table(["category", "name", "amount"], ["rent", null, 45], ["food", "Groceries", 10]);
  const story = open([block], { facts: { paid } });
  story.processBlockConfig("only", 0);
  expect(story.getModel().getVarValue("name")).toBeNull();
});

test("a script with a processor can select an option by its id", () => {
  const block: BlockDefinition = { type: "buttons", var: "choice", options };
  const story = open([block]);
  const processor = story.createProcessor(block, "only");
  processor?.processData();
  // The id is the text 2 while the option has the number 2. The selection becomes the option
  // itself, so config.selected holds the number.
  processor?.setSelectedValue({ id: "2" });
  expect(processor?.config.selected).toMatchObject({ id: 2 });
  // The block is drawn again through the story, not through the processor above, so the selection
  // must have reached the model that both share.
  expect(story.processBlockConfig("only", 0)).toMatchObject({
    options: [{ selected: false }, { selected: true }],
  });
  expect(story.getModel().getVarValue("choice")).toMatchObject({ id: 2 });
});

test("rows without ids are not all selected when nothing is", () => {
  const facts = { shops: table(["name"], ["Baker"], ["Butcher"]) };
  // One option of type data becomes an option for each row of shops, and its text is filled in
  // from that row. The rows have no id and nothing is selected, so a bare comparison of the two
  // missing values would mark both as selected.
  const block = { type: "buttons", options: [{ type: "data", src: "shops", txt: "shop" }] };
  expect(draw(block, { facts, texts: { shop: "At the {{name}}" } })).toMatchObject({
    options: [
      { text: "At the Baker", selected: false },
      { text: "At the Butcher", selected: false },
    ],
  });
});

test.each([
  ["manage-budgets", "manage-budgets"],
  ["https://bank.example/offers?id=7", "https://bank.example/offers?id=7"],
  ["budgetPage", "budgets/food"],
  ["accounts", "accounts"],
  ["nowhere", "nowhere"],
  ["cards/0", "cards/0"],
  ["2021-03", "2021-03"],
])("a link to %s leads to %s", (navigateTarget, expected) => {
  const block = { type: "buttons", options: [{ id: 1, type: "navigateToPage", navigateTarget }] };
  // A target is replaced only if it names a fact that holds a text: budgetPage is, while accounts
  // is a table and keeps its name. Evaluated as expressions, 2021-03 would become 2018 and cards/0
  // a division.
  const layout = draw(block, { facts: { budgetPage: "budgets/food", accounts: table(["id"]) } });
  expect(layout).toMatchObject({ options: [{ navigateTarget: expected }] });
  // A target that is no expression is an ordinary case, so it may not leave an error in the log
  // either.
  expect(logged).not.toHaveBeenCalled();
});

test("the host gets amounts as plain text, the page gets them as markup", () => {
  storySettings.configMap.supportHtmlTagInProcessor = true;
  // Strings in the payload are looked up as text keys, also inside the list, so total becomes $12
  // in both places. The number, the boolean and the null have to pass through with their types.
  const payload = { amount: "total", list: ["total", 7], flag: false, nothing: null };
  const link = { id: "pay", txt: "total", type: "navigateToPage", navigateTarget: "pay", payload };
  const data = { texts: { total: "{{Amount 12}}" } };
  expect(draw({ type: "buttons", options: [link] }, data)).toMatchObject({
    options: [
      {
        text: expect.stringContaining("<span class='quorv-amount'"),
        payload: { amount: "$12", list: ["$12", 7], flag: false, nothing: null },
      },
    ],
  });
  // This text cannot be evaluated. The payload needs plain text while the page needs markup, and
  // the setting that decides between them must be true again even after such a failure.
  draw({ type: "buttons", options: [link] }, { texts: { total: "{{not an expression(}}" } });
  expect(storySettings.configMap.supportHtmlTagInProcessor).toBe(true);
});

test("a choice is dropped with its block, a toggle is kept", () => {
  const choice = { type: "buttons", var: "choice", default: "2", options };
  // A single option of type toggle is drawn as two options, as the last expectation shows.
  const toggle = { type: "buttons", var: "reminder", options: [{ type: "toggle" }] };
  const story = open([choice, toggle, { type: "txt", txt: "answer" }], {
    texts: { answer: "It is the first: {{choice.id == 1}}" },
  });
  story.processBlockConfig("only", 0);
  story.processBlockConfig("only", 1);
  story.setBlockVarValue(choice, { id: 1 });
  story.setBlockVarValue(toggle, { id: "on" });
  expect(story.processBlockConfig("only", 2)).toMatchObject({ text: "It is the first: true" });
  // The choice was set to 1 and goes back to its default of 2, so the condition in the text turns
  // false and the second option is selected. The toggle was set to on and keeps its first option
  // despite the same call.
  story.resetVariables(choice);
  story.resetVariables(toggle);

  expect(story.processBlockConfig("only", 2)).toMatchObject({ text: "It is the first: false" });
  expect(story.processBlockConfig("only", 0)).toMatchObject({
    options: [{ selected: false }, { selected: true }],
  });
  expect(story.processBlockConfig("only", 1)).toMatchObject({
    options: [{ selected: true }, { selected: false }],
  });
});

test.each<[string, number | undefined, (block: BlockDefinition) => BlockDefinition]>([
  ["a dialog", undefined, (block) => block],
  ["a dialog, after another in a teaser,", 2, (block) => block],
  ["a column", undefined, (block) => ({ type: "h-box", columns: [{ blocks: [block] }] })],
  ["a layout", undefined, (block) => ({ type: "layout", blocks: [block] })],
])("a choice in %s stays when the facts change, until it is dropped", (_name, inTeaser, place) => {
  const buttons = { type: "buttons", var: "choice", selected: 1, options };
  const story = open([place(buttons)]);
  const draw = () => {
    const shown = JSON.stringify(story.processBlockConfig("only", 0));
    // Searching the JSON finds the options however deeply the block is nested. The part that
    // excludes a closing brace keeps a match within one object, so option 1 with false followed by
    // option 2 with true gives [2]. It relies on id being written before selected.
    return [...shown.matchAll(/"id":(\d)[^}]*"selected":true/g)].map(([, id]) => Number(id));
  };
  // In the teaser case the variable is already 2 before the first drawing and wins over the
  // block's own selected: 1. In the other cases undefined is set, which must leave that 1 in
  // force.
  story.setBlockVarValue(buttons, inTeaser && { id: inTeaser });
  expect(draw()).toEqual([inTeaser ?? 1]);
  // The sequence returns to 1 on purpose: a choice equal to the block's initial selection must
  // hold just like a different one.
  for (const id of [2, 1, 2, 1]) {
    story.setBlockVarValue(buttons, { id });
    // The values are forgotten between choosing and drawing, so the drawing passes only if the
    // choice outlives them.
    story.model.forgetValues();
    expect(draw()).toEqual([id]);
  }
  // Dropping the choice leads back to the starting state, which in the teaser case is the 2 set
  // before the first drawing and not the 1 of the definition.
  story.resetVariables(buttons);
  expect(draw()).toEqual([inTeaser ?? 1]);
});

test("a story may have fixed values instead of expressions", () => {
  // Here showIf is a boolean and default a number, where other stories write expressions as text.
  // The cast through unknown below gets them past the declared type.
  const block = { type: "buttons", showIf: true, default: 2, options };
  expect(draw(block as unknown as BlockDefinition)).toMatchObject({
    options: [{ selected: false }, { selected: true }],
  });
});

test("if two dialogs have the same id, the first one is used", () => {
  const dialogs = ["first", "second"].map((txt) => ({ id: "same", blocks: [{ type: "txt", txt }] }));
  // The helper can build only one dialog, so the processor is first opened with an empty story and
  // then started again with both. Both texts exist under the shared id, so picking the wrong
  // dialog would show as Second.
  const story = open([]);
  story.start({ story: { dialogs }, texts: { same: { en: { first: "First", second: "Second" } } } });
  expect(story.processBlockConfig("same", 0)).toMatchObject({ text: "First" });
});

test("a block that fails is left out, and its position is logged once", () => {
  const hello = { type: "txt", txt: "hello" };
  // The failures differ in reach. Blocks 0 and 1 vanish, and so does the whole layout at 2 because
  // of the condition inside it. The h-box at 3 loses just the failing entry, the text at 4 keeps
  // its braces unevaluated, and the pie chart at 5 remains without slices.
  const blocks = [
    { type: "txt", txt: "hello", showIf: "unheard.of(" },
    { type: "bar-chart", id: "bars", src: "1 +", x: "month", y: "amount" },
    { type: "layout", blocks: [hello, { ...hello, showIf: "unheard" }] },
    { type: "h-box", columns: [{ blocks: [hello, { ...hello, showIf: "unheard" }] }] },
    { type: "txt", txt: "total" },
    { type: "pie-chart", src: "unheard" },
  ];
  const [dialog] = open(blocks, { texts: { hello: "Hello", total: "In all {{unheard}}" } }).process();
  expect(dialog?.columns[0]?.blocks).toEqual([
    { type: "h-box", columns: [{ blocks: [{ type: "txt", index: 0, text: "Hello" }] }] },
    { type: "txt", text: "In all {{unheard}}" },
    { type: "pie-chart" },
  ]);
  // Six failing blocks give six lines in story order. Failures inside the layout and the h-box are
  // reported under the outer block's position. A line of another form would yield undefined and
  // fail the comparison.
  expect(logged.mock.calls.map(([line]) => /\(story 'bill', dialog 'only', (.*)\)$/.exec(line)?.[1])).toEqual(
    [
      "block '0' of type 'txt'",
      "block 'bars' of type 'bar-chart'",
      "block '2' of type 'layout'",
      "block '3' of type 'h-box'",
      "block '4' of type 'txt'",
      "block '5' of type 'pie-chart'",
    ],
  );
});

test("an invalid part is left out, and the rest of the story is shown", () => {
  // Columns that are no list become an empty list without a log line. In the layout the chart with
  // the broken source is dropped, while the text after it keeps index 1 and, having no txt, shows
  // a dash.
  const blocks = [
    { type: "h-box", columns: "none" },
    { type: "layout", blocks: [{ type: "pie-chart", src: "1 +" }, { type: "txt" }] },
  ];
  expect(open(blocks).process()[0]?.columns[0]?.blocks).toEqual([
    { type: "h-box", columns: [] },
    { type: "layout", blocks: [{ type: "txt", index: 1, text: "-" }] },
  ]);
  // The position is the one within the layout, hence 0 for the chart although the layout itself is
  // block 1 of the dialog.
  expect(logged.mock.calls.map(([line]) => /block .*(?=\))/.exec(line)?.[0])).toEqual([
    "block '0' of type 'pie-chart'",
  ]);
});

test("a list of one entry may come as this entry, but a host's own block gets its definition unchanged", () => {
  const hello = { type: "txt", txt: "hello" };
  const entry = { id: 1, txt: "hello" };
  const blocks = [
    { type: "h-box", columns: { width: 12, blocks: hello } },
    { type: "layout", blocks: hello },
    { type: "buttons", options: entry },
    { type: "entity-selector", options: entry },
    { type: "tabs", tabs: entry },
    { type: "trivia", answers: entry },
    { type: "textboxes", boxes: { label: "hello", value: 5 } },
    { type: "bank-gauge", options: { size: "big" } },
  ];
  // The name has to be registered before process runs. The block is then handled by the general
  // BlockProcessor, which does not know what its options mean and so may not turn the single
  // object into a list.
  processorNames.set("bank-gauge", "BlockProcessor");
  const [dialog] = open(blocks, { texts: { hello: "Hello" } }).process();
  const shown = dialog?.columns[0]?.blocks ?? [];
  // Each of the first seven blocks has one object where a list is expected. Finding Hello in the
  // output proves that the entry was read, and the array of seven also fixes the number of blocks.
  expect(shown.slice(0, -1).map((block) => JSON.stringify(block).includes('"Hello"'))).toEqual(
    Array(7).fill(true),
  );
  expect(shown.at(-1)).toEqual({ type: "bank-gauge", options: { size: "big" } });
});

test("late transactions replace the waiting list, also in columns, unless the story was closed", () => {
  const answers: ReplyCallback[] = [];
  // The callbacks are stored instead of called, so the test decides when an answer arrives. Each
  // drawing adds one, and its index tells which story asked.
  const getData = (_request: unknown, answer: ReplyCallback) => answers.push(answer);
  quorvane.pserverProxy = { getData } as unknown as ServerProxy;
  const lateDataListener = { handleQueryData: vi.fn(), handleQueryFailure: vi.fn() };
  const list = { type: "tranList", src: "query", queryName: "latest" };
  const columns = [{ width: 12, blocks: [{ type: "txt", txt: "hello" }, list] }];
  const answer = { type: "PTable", story: { facts: { query: { cols: ["id"], rows: [["t1"]] } } } };

  const draw = () => open([{ type: "h-box", columns }], { lateDataListener }).processBlockConfig("only", 0);
  const shown = draw() as ColumnBoxLayout;
  // The text has no entry in texts and shows a dash. The list is marked with future until its data
  // arrives.
  expect(shown.columns).toMatchObject([{ blocks: [{ text: "-" }, { type: "tranList", future: true }] }]);
  answers[0]?.(answer);
  // The listener gets the waiting list's own layout along with the table, taken from inside the
  // column, so it can tell which block the rows belong to.
  expect(lateDataListener.handleQueryData).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({ rows: [["t1"]] }),
    shown.columns[0]?.blocks[1],
  );

  // These drawings store answers 1 and 2. Opening the second story closes the first, so answer 1
  // comes too late and the listener's count stays at 1.
  draw();
  draw();
  answers[1]?.(answer);
  expect(lateDataListener.handleQueryData).toHaveBeenCalledTimes(1);
});

test.each([
  ["en", undefined, ["Sunday", "Sun"], ["Saturday", "Sat"]],
  ["en", false, ["Monday", "Mon"], ["Sunday", "Sun"]],
  ["de", undefined, ["Sonntag", undefined], ["Samstag", undefined]],
  ["zh", false, ["星期一", "周一"], ["星期日", "周日"]],
])(
  "the week of a calendar in %s, with calendarSunFirst %s, begins with %j and ends with %j",
  (lang, calendarSunFirst, first, last) => {
    // An undefined setting counts as Sunday first; only false moves the start to Monday. German
    // has no short names here, so undefined is expected for them.
    settings.setConfig({ calendarSunFirst });
    const layout = draw(
      { type: "calendar", actionableSrc: "[]", highlightedSrc: "[]" },
      { customizationOptions: { lang } },
    );
    const weekDays = (layout as CalendarLayout).weekDays.map(({ dayName, shortDayName }) => [
      dayName,
      shortDayName,
    ]);
    // The length is checked as well, because index 6 is the end of the week only if there are
    // exactly seven days.
    expect([weekDays.length, weekDays[0], weekDays[6]]).toEqual([7, first, last]);
  },
);

test("the labels of bars are in the story's language, and only real markup becomes elements of the chart", () => {
  const block = {
    type: "bar-chart",
    src: "spending",
    x: "month",
    y: "amount",
    label: "label",
    categories: "months",
  };
  // The text 07 matches month 7. By category the values are 0.125 rounded to 0.13, 0 for the entry
  // all, which has no row, null for the unreadable n/a, and 1200.5 for the text with a thousands
  // separator. The entry all is no month, so it has no accessible name.
  const facts = {
    spending: table(["month", "amount"], ["07", 0.125], [9, "n/a"], [10, "1,200.50"]),
    months: table(["month"], [7], ["all"], [9], [10]),
  };
  // The word span in the visible text checks that just the tags are turned into tspan, not each
  // occurrence of the word.
  const texts = { label: '<span class="a">Time span</span>' };
  expect(draw(block, { facts, texts, customizationOptions: { lang: "es" } })).toMatchObject({
    accessibilityCategories: ["julio", null, "septiembre", "octubre"],
    series: [
      { value: 0.13, label: '<tspan class="a">Time span</tspan>' },
      { value: 0 },
      { value: null },
      { value: 1200.5 },
    ],
  });
});

test.each([
  ["amount", { label: "€0", value: 0 }],
  ["balance", { label: undefined, value: null }],
])("of a month without data, the %s is %o", (column, shown) => {
  const block = {
    type: "bar-chart",
    src: "bills",
    x: "month",
    y: column,
    label: "label",
    categories: "months",
  };
  // Month 2 has no row in bills. Under the column name amount it counts as 0, but under balance
  // the value is unknown and the label is missing. The euro sign in the label €0 has to come from
  // month 1, the one row with a currency.
  const facts = {
    bills: table(["month", column, "currencyCd"], [1, 5, "€"]),
    months: table(["month"], [1], [2]),
  };
  const texts = { label: `{{utils.formatAmount(${column}, currencyCd)}}` };
  expect(draw(block, { facts, texts })).toMatchObject({ series: [{ label: "€5" }, shown] });
});

test("charts read names in the story's language and amounts whole, also in columns without a type", () => {
  const chart = { src: "spending", x: "shop", y: "amount", sliceName: "shop", sliceValue: "amount" };
  // The name is an object with a text per language and the amount a text with a comma. Reading the
  // amount only up to the comma would give 1 instead of 1200.
  const facts = { spending: table(["shop", "amount"], [{ en: "Baker", he: "מאפייה" }, "1,200"]) };
  const options = {
    facts,
    texts: { budget: "Budget" },
    customizationOptions: { lang: "he" },
  };
  // The inner quotes make the expression's result the text 1,500, so benchmarks go through the
  // same reading of amounts. Its label exists in English alone and is shown although the language
  // is Hebrew.
  const benchmarkLines = [{ label: "budget", value: "'1,500'" }];
  expect(draw({ ...chart, type: "bar-chart", benchmarkLines }, options)).toMatchObject({
    categories: ["מאפייה"],
    series: [{ value: 1200 }],
    benchmarkLines: [{ label: "Budget", benchmarks: [{ value: 1500 }] }],
  });
  // The shop is both the group and the category, so the translated name has to appear in the
  // series labels and in the mode of each bar.
  const inGroups = { series: "shop", categories: "spending.selectColumns(['shop'])" };
  expect(draw({ ...chart, ...inGroups, type: "bar-chart" }, options)).toMatchObject({
    seriesLabels: ["מאפייה"],
    series: [[{ value: 1200, mode: "מאפייה" }]],
  });
  expect(draw({ ...chart, type: "pie-chart" }, options)).toMatchObject({
    slices: [{ category: "מאפייה", value: 1200 }],
  });
});

const inLanguages = { en: "Baker", he: "מאפייה" };
/**
 * One definition serves bars and slices, since each chart reads its own column settings. The
 * selection is the plain English name, whereas the cells in the last two cases hold an object with
 * both languages.
 */
const shops = {
  src: "spent",
  x: "shop",
  y: "amount",
  sliceName: "shop",
  sliceValue: "amount",
  varSource: "shop",
  selected: "Baker",
};

test.each<[string, BlockDefinition, object, object]>([
  [
    "a missing amount",
    { type: "textboxes", boxes: [{ value: "total" }, { value: "total * 2" }] },
    [],
    { options: [{ value: "" }, { value: "" }] },
  ],
  ["a text in each language", { type: "txt", txt: "shop" }, [], { text: "Baker" }],
  [
    "a row without a series",
    { ...shops, type: "bar-chart", series: "shop" },
    [
      [null, null],
      ["Baker", 5],
    ],
    { seriesLabels: ["Baker"] },
  ],
  [
    "the name of a chosen bar",
    { ...shops, type: "bar-chart", var: "shop", default: "'Baker'" },
    [[inLanguages, 5]],
    { series: [{ category: "Baker", selected: true }] },
  ],
  [
    "the name of a chosen slice",
    { ...shops, type: "pie-chart" },
    [[inLanguages, 5]],
    { slices: [{ highlight: true }] },
  ],
])("%s costs only itself", (_name, block, rows, expected) => {
  // The fact total exists but is null, so both boxes must be empty; total * 2 may not turn into 0.
  // The row of nulls in the case without a series must add no label of its own.
  const facts = { total: null, spent: table(["shop", "amount"], ...(rows as unknown[][])) };
  const texts = { shop: inLanguages } as unknown as Record<string, string>;
  expect(draw(block, { facts, texts })).toMatchObject(expected);
});

test("groups of bars without a list of months have an entry for each group, however often they are drawn", () => {
  const block = {
    type: "bar-chart",
    src: "flows",
    x: "month",
    y: "amount",
    series: "mode",
    varSource: "month",
  };
  // Month 3 has no row for in, so that entry is filled with 0. Categories are sorted, while the
  // series keep the order of their first row, out before in, and each group follows that order.
  const facts = { flows: table(["month", "mode", "amount"], [3, "out", 7], [2, "in", 5], [2, "out", 6]) };
  const story = open([block], { facts });
  // The first drawing is thrown away: the second has to give the same result, so drawing may not
  // alter the facts or the definition.
  story.processBlockConfig("only", 0);
  expect(story.processBlockConfig("only", 0)).toMatchObject({
    categories: [2, 3],
    seriesLabels: ["out", "in"],
    series: [
      [
        { mode: "out", value: 6 },
        { mode: "in", value: 5 },
      ],
      [
        { mode: "out", value: 7 },
        { mode: "in", value: 0 },
      ],
    ],
  });
  expect(logged).not.toHaveBeenCalled();
});

test.each([
  ["bar-chart", ["Mar", null, "May"]],
  ["line-chart", [{ label: "Mar" }, { label: null }, { label: "May" }]],
])("a month without payments has no name in a %s whose names come from their dates", (type, categories) => {
  // The name is computed from the date of a row, and month 4 has no row. Its entry stays in the
  // axis with null instead of a name made from a missing date.
  const name = "utils.monthName(dateUtils.getMonth(date), true)";
  const block = { type, src: "paid", x: name, y: "amount", varSource: "month", categories: "months" };
  const paid = table(["date", "month", "amount"], ["2026-03-04", 3, 10], ["2026-05-06", 5, 20]);
  const facts = { paid, months: table(["month"], [3], [4], [5]) };
  expect(draw(block, { facts })).toMatchObject({ categories });
});

test.each([
  ["###,###", 13],
  ["###,###.00", 12.65],
  ["", 12.65],
])("points of a line have the decimals of the amount format '%s'", (amountFormat, value) => {
  const block = { type: "line-chart", src: "spending", x: "month", y: "amount", categories: "months" };
  // The value 12.648 becomes 13 under a format without decimals and 12.65 under one with two.
  // Month 2 has no data, so it adds a category but no point.
  const facts = { spending: table(["month", "amount"], [1, 12.648]), months: table(["month"], [1], [2]) };
  expect(draw(block, { facts, customizationOptions: { amountFormat } })).toMatchObject({
    series: [{ value, category: 1 }],
    categories: [
      { label: 1, value: 1 },
      { label: 2, value: 2 },
    ],
    highlightedCategories: [null],
  });
});

test("a month without data keeps its place on the axis of a line, also if it has no name", () => {
  const block = { type: "line-chart", src: "balance", x: "name", y: "amount", categories: "months" };
  // The table months has no name column, so month 2 has neither an amount nor a name. Without its
  // entry Jan and Mar would become neighbours on the axis.
  const balance = table(["month", "amount", "name"], [1, 10, "Jan"], [3, 30, "Mar"]);
  const facts = { balance, months: table(["month"], [1], [2], [3]) };
  expect(draw(block, { facts })).toMatchObject({ categories: [{ value: 1 }, { value: 2 }, { value: 3 }] });
});

test("a slice has its name, value and highlight from the columns that the story names", () => {
  const facts = {
    shares: table(["category", "month", "part", "amount"], ["C1", "3", 0, 30], ["C2", 4, 12.345, 7]),
  };
  const pie = {
    type: "pie-chart",
    src: "shares",
    sliceValue: "part",
    varSource: "month",
    selected: { month: 3 },
  };
  expect(draw({ ...pie, sliceName: "category" }, { facts })).toEqual({
    type: "pie-chart",
    slices: [
      { index: 1, month: "3", value: 30, highlight: true, categoryId: "C1" },
      { index: 2, month: 4, value: 12.35, highlight: false, categoryId: "C2" },
    ],
  });
});

test("values are compared without their sign, and only the first may be missing", () => {
  // The values are 0, -40 and 0. The first 0 is kept and the last one dropped with its option, and
  // -40 counts as 40.
  const series = [0, -40, 0].map((value, i) => ({ id: `series${i + 1}`, value: String(value) }));
  expect(draw({ type: "compare-block", series })).toMatchObject({
    options: [{ id: "series1" }, { id: "series2" }],
    seriesValues: [0, 40],
  });
});

test("the condition of an entity is evaluated only once", () => {
  const entities = [
    { id: "food", txt: "food", spendingPercentage: 1.4, showIf: "budget > 5" },
    { id: "rent" },
  ];
  const story = open([{ type: "entity-selector", options: entities }], {
    facts: { budget: 9 },
    texts: { food: "Food" },
  });
  const expected = { options: [{ id: "food", text: "Food", spendingPercentage: 1 }, { id: "rent" }] };
  expect(story.processBlockConfig("only", 0)).toMatchObject(expected);
  // With a budget of 1 the condition budget > 5 would now fail, yet food stays because the result
  // from the first drawing, made with 9, still holds.
  story.setBlockVarValue({ var: "budget" }, 1);
  expect(story.processBlockConfig("only", 0)).toMatchObject(expected);
});

test("an apostrophe in a shop's name does not break the link to it", () => {
  // The link is an expression in quotes with the name put inside it. Taken literally, the first
  // name would end the string early, the second would insert the fact and give shop/42, and the
  // final backslash of the third would swallow the closing quote.
  const names = ["Tom's", "' + secret + '", "C:\\"];
  const facts = { secret: 42, shops: table(["name"], ...names.map((name) => [name])) };
  const shops = { type: "data", src: "shops", buttonLink: "link" };
  const texts = { link: "'shop/{{name}}'" };
  expect(draw({ type: "entity-list", options: [shops] }, { facts, texts })).toMatchObject({
    options: names.map((name) => ({ buttonLink: `shop/${name}` })),
  });
});

test("a tool that tries all choices gets each version of a block once", () => {
  const story = open([{ type: "txt", id: "title", txt: "title" }], {
    texts: { title: "{{account == 'none'}}" },
  });
  const layouts = {};
  for (const account of ["all", "none", "savings"]) {
    story.setBlockVarValue({ var: "account" }, account);
    // The same layouts object is passed each time and collects the results. The second value has
    // no counterpart in the list of names, and it is absent from the recorded selectorValues.
    story.processPermutations(layouts, [account, "unused"], ["account"]);
  }
  // The accounts all and savings both make the comparison false and so share one entry, while none
  // gets its own. Versions are listed in the order in which they first occurred.
  expect(layouts).toEqual({
    "only,null,title": [
      { selectorValues: [["all"], ["savings"]], value: '{"type":"txt","id":"title","text":"false"}' },
      { selectorValues: [["none"]], value: '{"type":"txt","id":"title","text":"true"}' },
    ],
  });
});
