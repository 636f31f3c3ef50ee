/*
 * Runs whole stories through the processor and compares the layout data of their blocks with
 * expected figures and texts. Most tests open the sample month-in-review, sometimes with parts
 * replaced, process one dialog after another and look at each block by its type. Choices are made
 * between two renderings, so the second one has to show the new values. Other tests read the
 * console to check what is logged about mistakes in a story, and the last ones check how a
 * definition is normalized before it is processed.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { logger, logLevels } from "#core";
import {
  type BlockLayout,
  logUnsetVariables,
  type ProcessingOptions,
  readStoryDefinition,
  type StoryDefinition,
  StoryProcessor,
} from "#processing";
import monthInReview from "./stories/month-in-review.json";
import { freeze, resetStorySettings } from "./story-settings";

beforeEach(resetStorySettings);

function openStory(options: Partial<ProcessingOptions> = {}) {
  const processor = StoryProcessor.getInstance();
  // The options replace whole top-level parts of the sample. A test that passes only `story` keeps
  // the sample's texts and facts. Freezing reaches the imported sample itself, which all tests
  // share, so processing must not write into it.
  processor.start(freeze({ ...(monthInReview as ProcessingOptions), ...options }));
  return processor;
}

/** The layout data of all shown blocks of a dialog, by type. */
function showDialog(processor: StoryProcessor, id: string): Record<string, BlockLayout | undefined> {
  // An unknown id gives an empty record, not an error.
  const dialog = processor.storyDefinition?.dialogs.find((each) => each.id === id);
  const layouts = dialog ? processor.processBlocks(dialog) : [];
  // A later block replaces an earlier one of the same type, so a dialog tested this way should
  // have each type once.
  return Object.fromEntries(layouts.map((layout) => [layout.type, layout]));
}

test("a story's texts, pictures, bars and lines show its facts", () => {
  // Extra fields are ignored by `toMatchObject`, but arrays must have exactly the listed length:
  // the line chart has four categories and three points. Labels are rounded while the values of
  // bars keep their cents, as in $980 and 980.4.
  expect(showDialog(openStory(), "months")).toMatchObject({
    txt: { text: "Hello Dana, this is your year so far." },
    image: { url: "calendar_page", fileType: "svg" },
    "bar-chart": {
      direction: "vertical",
      mode: "out",
      indicatorLegend: "Last year",
      categories: ["Jan", "Feb", "Mar", "Apr"],
      accessibilityCategories: ["January", "February", "March", "April"],
      seriesLabels: [""],
      series: [
        { label: "$980", value: 980.4, indicator: 900, indicatorDisplay: true, category: 1, selected: false },
        { label: "$1,210", value: 1210.26, indicator: 1000, category: 2, selected: false },
        { label: "$1,433", value: 1432.5, category: 3, selected: true },
        { label: "$0", value: 0, indicator: 0, category: 4, selected: false },
      ],
      benchmarkLines: [{ label: "On average", benchmarks: [{ label: "On average" }] }],
    },
    "line-chart": {
      categories: [{ label: "Jan", value: 1 }, { value: 2 }, { value: 3 }, { label: "Apr", value: 4 }],
      series: [
        { label: "$980", label2: "January", value: 980, category: 1 },
        { value: 1210, category: 2 },
        { value: 1433, category: 3 },
      ],
      highlightedCategories: [3],
    },
  });
});

test("a text id without a text is named in the debug log", () => {
  const log = vi.spyOn(logger, "debug");
  // The misspelt id is intended. Only `story` is replaced, so the id is looked up among the
  // sample's texts, and the block shows a dash.
  const dialogs = [{ id: "months", blocks: [{ type: "txt", txt: "greetnig" }] }];
  const story = openStory({ story: { storyId: "typo", dialogs } });
  expect(showDialog(story, "months")).toMatchObject({ txt: { text: "-" } });
  expect(log.mock.calls).toContainEqual(["The dialog 'months' has no text 'greetnig'"]);
});

test("texts that depend on a choice use its default until the customer chooses", () => {
  const story = openStory();
  // This dialog has the chart in which March is selected by default. No choice is made before the
  // second dialog is shown.
  showDialog(story, "months");
  // All blocks agree on March: the slices 1000 and 432.5 add up to 1432.5, which is written as
  // $1,433. The comparison keeps February's 1210.255 as it is, while the pin chart rounds it to
  // 1210.26.
  expect(showDialog(story, "month")).toMatchObject({
    text: { text: "In March you spent $1,433." },
    "date-box": { date: "2021-3-1" },
    "pie-chart": {
      mode: "OUT",
      centerText: "$1,433",
      slices: [
        { index: 1, category: "Groceries", value: 1000, label: "Groceries: $1,000", highlight: false },
        { index: 2, category: "Energy", value: 432.5 },
      ],
    },
    "pin-chart": {
      seriesLabels: ["in", "out"],
      seriesNamesForDisplay: ["Money in", "Money out"],
      categories: [1, 2, 3, 4],
      series: [
        [
          { value: 2000, mode: "in" },
          { value: 980.4, mode: "out" },
        ],
        [{ value: 0, mode: "in" }, { value: 1210.26 }],
        [{ value: 2100 }, { value: 1432.5 }],
        [{ value: 0 }, { value: 0 }],
      ],
    },
    "compare-block": {
      seriesValues: [1432.5, 1210.255],
      options: [{ label1: "March" }, { label1: "February" }],
    },
    textboxes: {
      hasImage: true,
      options: [
        { label: "Most of it went to", value: "Groceries", image: "cart" },
        { value: "18%", action: "openBudget", buttonLabel: "Set a budget" },
      ],
    },
    "h-box": { columns: [{ width: 8, blocks: [{ text: "That is more than in February." }] }] },
    layout: { layout: "inline", blocks: [{ index: 0, text: "$1,433" }] },
    tranList: {
      dateComment: "booked on {{date}}",
      rows: ["t2", "t3", "t4"].map((id) => expect.arrayContaining([id])),
    },
    calendar: {
      startDate: "2021-03-01",
      default: "2021-03-28",
      highlightedSrc: ["2021-03-25"],
      actionableSrc: [
        { id: "t1", date: "2021-02-11", type: "Out" },
        { type: "Out" },
        { type: "In" },
        { type: null },
      ],
      bottomText: "Tap a day to see what happened.",
    },
  });
});

test("options are made from the rows of facts, each with its texts", () => {
  const story = openStory();
  showDialog(story, "months");
  // An option keeps the cells of its row next to its texts, such as the balance 8000. In the
  // payload the amount is a finished text, while the month stays a number.
  expect(showDialog(story, "quiz")).toMatchObject({
    "account-selector": {
      options: [
        { id: "a1", text: "Everyday account ending in 3456", text2: "$1,520", selected: false },
        { id: "a2", balance: 8000 },
        { id: "all", text: "All accounts", selected: true },
      ],
    },
    tabs: { class: "quorv-tabs", options: [{ text: "Money in" }, { text: "Money out", selected: true }] },
    "entity-selector": {
      options: [{ text: "Groceries", text2: "$1,000", icon: "icon-C1" }, { text: "Energy" }],
    },
    "entity-list": {
      options: [{ entityTitle: "Corner Market", buttonLink: "transaction/t2" }, { id: "t3" }, { id: "t4" }],
    },
    trivia: {
      questionText: "Did you spend more than $1,210?",
      pageNavigation: true,
      answers: [{ id: "yes", txt: "Yes", val: true }, { txt: "No" }],
    },
    counter: { sumCounter: "1", sumTotal: "2" },
    buttons: {
      options: [
        {
          text: "Set a budget",
          navigateTarget: "manage-budgets",
          payload: { amount: "$1,433", month: 3, tags: ["cart"] },
        },
      ],
    },
    "radio-button": {
      options: [
        { id: "on", selected: false, text: "Remind me" },
        { id: "off", selected: true },
      ],
    },
  });
});

test("a choice changes everything that depends on it", () => {
  const story = openStory();
  // Both dialogs are rendered with March first, so a value kept from that rendering would show up
  // after the choice.
  showDialog(story, "months");
  showDialog(story, "month");
  story.setBlockVarValue({ var: "month" }, 2);

  // The choice reaches texts, slices and rows alike: the list shrinks from three transactions to
  // the one of February.
  expect(showDialog(story, "month")).toMatchObject({
    text: { text: "In February you spent $1,210." },
    "pie-chart": {
      centerText: "$1,210",
      slices: [{ category: "Groceries", value: 410 }, { category: "Travel" }],
    },
    textboxes: { options: [{ value: "Travel" }, { value: "23%" }] },
    tranList: { rows: [["t1", 2, "2021-02-11", "Blue Line Rail", 800.25, "D"]] },
  });
  // The selection also moves in the other dialog, from the third bar to the second.
  expect(showDialog(story, "months")["bar-chart"]).toMatchObject({
    series: [{ selected: false }, { selected: true }, { selected: false }, { selected: false }],
  });
  // An action is resolved with the current choice too, and its amount is the unrounded number, not
  // the text $1,210.
  expect(story.getAction({ actionId: "openBudget" })).toMatchObject({
    payload: { navigateTarget: "manageBudget", amount: 1210.255, note: "Amount due" },
  });
});

// The first token can be parsed but names something unknown, the second cannot be parsed at all.
// Both have to end in the same way.
test.each(["{{spnt.total()}}", "{{1 +}}"])(
  "the token %s without a value stays visible, and one line of the log has its position",
  (token) => {
    const log = vi.spyOn(console, "error").mockReturnValue();
    const story = openStory({
      story: { storyId: "s1", dialogs: [{ id: "d1", blocks: [{ type: "txt", text: "t1" }] }] },
      texts: { d1: { en: { t1: `You spent ${token}.` } } },
    });
    expect(story.processBlockConfig("d1", 0)).toMatchObject({ text: `You spent ${token}.` });
    // Comparing the whole list of calls proves that there is a single line. The `s` flag lets the
    // pattern match across line breaks in the message.
    expect(log.mock.calls).toEqual([
      [expect.stringMatching(/Failed to evaluate token.*story 's1', dialog 'd1', block '0'/s)],
    ]);
  },
);

test("the debug log names wrong columns, and conditions with a name that nothing in the story has", () => {
  const print = vi.spyOn(console, "log").mockReturnValue();
  const spending = { type: "PTable", cols: ["shop", "amount"], rows: [["Baker", 4]] };
  // This block sits inside a layout block, so its condition is found only if nested blocks are
  // searched as well.
  const inner = { type: "txt", txt: "total", showIf: "day.id == 'all'" };
  const story = {
    storyId: "s1",
    dialogs: [
      {
        id: "d1",
        next: { target: "d2", cond: "month.id > 3 && utils.abs(fees) < limit" },
        blocks: [
          { type: "buttons", var: "month" },
          { type: "layout", blocks: [inner] },
        ],
      },
    ],
  };
  // A fact counts as present even if it is null or 0, so `fees` and `limit` in the condition must
  // not be reported. `month` is known because the buttons set it.
  const facts = { spending, fees: null, limit: 0 };
  const texts = { d1: { en: { total: "{{spending.filter('chop', 'Baker').size()}}" } } };
  // The sample's parameters and expressions are emptied, so that none of their names can count as
  // known in this story.
  const processor = openStory({ story, facts, texts, externalParams: {}, expressions: {} });
  // Debugging starts after the story is opened, which keeps the messages of the start out of the
  // list. The mode has to be set back by hand, since `resetStorySettings` restores only the
  // `configMap`.
  logger.mode = logLevels.DEBUG.value;
  logUnsetVariables(story, processor.model);
  // The nested block is processed directly, whatever its condition says, to reach the misspelt
  // column in its text.
  processor.createProcessor(inner, "d1")?.processData();
  logger.mode = logLevels.ERROR.value;
  // Lines that begin with Exp or PExp are other debug output and are left out.
  expect(print.mock.calls.flat().filter((line) => !/^P?Exp/.test(line))).toEqual([
    "No block sets 'day', which the condition 'day.id == 'all'' names (story 's1', dialog 'd1')",
    "The table 'spending' has no column 'chop'",
  ]);
});

test("the debug log names what functions and sums get and the story does not have, but nothing that may be missing", () => {
  // The first text has an unknown name in three positions: as an argument, as the owner of a field
  // in a division and in a subtraction. In the others a value may be missing but the name exists:
  // `fees` is a null fact, and `amount` is a column of `shops` with a null cell.
  const texts = {
    misspelt: "{{utils.formatAmount(gaol)}} {{utils.formatPercent(saved / gaol.total)}} {{acount - saved}}",
    fine: "{{utils.formatAmount(fees)}} {{Amount saved currency='CHF'}} {{utils.join(shops, 'shop', ',')}}",
    row: "{{utils.formatAmount(amount)}}",
  };
  const shops = { type: "PTable", cols: ["shop", "amount"], rows: [["Baker", null]] };
  const blocks = [
    { type: "txt", txt: "misspelt" },
    { type: "txt", txt: "fine" },
    { type: "buttons", src: "shops", txt: "row" },
  ];
  vi.spyOn(console, "error").mockReturnValue();
  const print = vi.spyOn(console, "log").mockReturnValue();
  const processor = openStory({
    story: { storyId: "s1", dialogs: [{ id: "d1", blocks }] },
    texts: { d1: { en: texts } },
    facts: { saved: 5, fees: null, shops },
  });
  // The first pass runs without debugging and must print nothing. The second uses the same
  // processor, so the names have to be reported even though the texts were already evaluated once.
  processor.process();
  expect(print).not.toHaveBeenCalled();
  logger.mode = logLevels.DEBUG.value;
  processor.process();
  logger.mode = logLevels.ERROR.value;
  // `gaol` is listed twice, once for each operation that uses it, while `saved` is not listed
  // because it is a fact.
  expect(print.mock.calls.flat().filter((line) => !/^P?Exp/.test(line))).toEqual([
    "'formatAmount' gets 'gaol', but nothing in the story has this name",
    "'/' gets 'gaol', but nothing in the story has this name",
    "'-' gets 'acount', but nothing in the story has this name",
  ]);
});

test("null counts as absent, except in the payload of a link, which the host gets unchanged", () => {
  const payload = { branch: null, months: [null, 7, { day: null }] };
  // The null option and the null `class` disappear, but the nulls inside `payload` stay, in its
  // list and its nested object too.
  const options = [null, { id: "offers", class: null, payload }];
  const story = { storyId: "s1", dialogs: [{ id: 1, blocks: [{ type: "buttons", options }] }] };
  const { dialogs } = readStoryDefinition(story as unknown as StoryDefinition);
  expect(dialogs[0]?.blocks).toEqual([{ type: "buttons", index: 0, options: [{ id: "offers", payload }] }]);
});

test("a single dialog, block or action may come without its list, and a flag as a text", () => {
  // Flags written as texts have to be converted, because JavaScript treats "false" and "0" as
  // true. The single option is not put into a list here, unlike the dialog, the block and the
  // action, and the number 1 becomes the id "1".
  const blocks = { type: "account-selector", showAll: "false", options: { id: "all" } };
  const story = { dialogs: { id: 1, triviaDialog: "0", blocks }, actions: { actionId: "pay" } };
  expect(readStoryDefinition(story as unknown as StoryDefinition)).toEqual({
    dialogs: [
      {
        id: "1",
        triviaDialog: false,
        blocks: [{ ...blocks, index: 0, showAll: false }],
      },
    ],
    actions: [{ actionId: "pay" }],
  });
});
