/*
 * Checks that a bank can subclass our blocks and replace single methods, and that the blocks still
 * call those methods by name. Each test builds a subclass, puts its own method on the prototype,
 * and hands the class to a skin that draws one block with it. The first table looks at what the
 * returned settings change on the page, the second at how often and with which arguments a method
 * is called. The last tests cover settings that a subclass takes from ours and edits: the edit
 * must work for the bank and must not leak into the class it came from. Renaming a method listed
 * here, or changing its arguments, breaks such subclasses.
 */
import { expect, test, vi } from "vitest";
import type { BlockDefinition } from "#processing";
import { type BlockClass, blockClasses } from "#story";
import { openStory } from "../open-story";
import { find, findAll } from "../read-page";
import { skinWith } from "./skin-with";
import { spending, table } from "./spending-chart";

/**
 * The tables are small so that each count can be foreseen. For instance, the only bill falls on
 * the first of May, so just one day of the calendar has a transaction.
 */
const data = {
  months: table("month amount", [4, 300], [5, 2400]),
  soFar: table("month amount", [4, 100], [5, 900]),
  accounts: table("id name", ["main", "Main"], ["card", "Card"]),
  accountsAndAll: table("id name", ["all", "All"], ["main", "Main"]),
  bills: table("id date debitOrCredit", ["rent", "2026-05-01", "D"]),
};
const texts = { one: "1", three: "3", name: "Food" };

const columns = { ...spending, indicator: { indicatorSrc: "soFar", indicatorLegend: "name" } };
const accounts = { type: "account-selector", src: "accounts", accountText: "name" };
/**
 * The 0.3 lies between the threshold of 0.2 in the table below and the higher default, so the
 * warning appears only with the bank's setting.
 */
const entity = { id: "food", text: "name", icon: "'food'", spendingPercentage: 0.3 };
const entities = { type: "entity-selector", options: [entity] };
const list = { type: "entity-list", options: [{ id: "food", entityTitle: "name", icon: "'food'" }] };
const days = {
  type: "calendar",
  actionableSrc: "bills",
  highlightedSrc: "['2026-05-28']",
  markedRange: [2],
  startDate: "'2026-05-01'",
  endDate: "'2026-05-31'",
};
const question = {
  type: "trivia",
  answers: [{ id: "few", txt: "name" }],
  questionNumber: 1,
  totalNumberOfQuestions: 3,
};
const ring = { type: "pie-chart", src: "months", sliceName: "month", sliceValue: "amount" };
const score = { type: "counter", sumCounter: "one", sumTotal: "three" };

/**
 * A colour that our own palettes would hardly contain, in the form in which browsers write it back
 * to the style attribute.
 */
const ownColor = "path[style*='rgb(1, 2, 3)']";
/**
 * Without durations the animated parts are there almost at once, and the test does not wait for
 * them.
 */
const quickly = { timeoutsDuration: { barsDuration: 0, answersDuration: 0 } };

/** The last value is what the own configuration adds to the page, or with a "-" what it removes. */
test.each<[name: string, method: string, config: object, block: BlockDefinition, change: string]>([
  ["BarChartBlockBC2", "getBarChartConfigs", { indicatorType: "own" }, columns, ".quorv-indicator-type-own"],
  [
    "BarChartBlockBC2",
    "getBarChartConfigs",
    { options: { height: 0.5, minBarHeight: 0 } },
    columns,
    "[style*='height: 284px']",
  ],
  [
    "BarChartBlockBC3",
    "getBarChartConfigs",
    { addTooltipAlignment: false },
    columns,
    "-.quorv-tooltip-type-left",
  ],
  ["AccountSelectorBlockV2", "getAccountSelectorConfigs", { showASIcon: false }, accounts, "-img"],
  ["AccountSelectorBlockV2", "getCarouselConfigs", { showIndicator: false }, accounts, "-.quorv-dots-list"],
  [
    "EntitySelectorBlockES1Icons",
    "getEntityListCatalogConfig",
    { catalogNumber: 3 },
    entities,
    ".quorv-ES3-icons-block",
  ],
  [
    "EntitySelectorBlockES1Icons",
    "getEntityListDefaultConfig",
    { configOptions: { alertThreshold: 0.2 } },
    entities,
    ".quorv-above-threshold",
  ],
  ["EntityListEL1", "getEntityListConfigs", { defaultAssetDirectory: "own" }, list, "img[src*='/own/']"],
  [
    "CalendarBlockCL2",
    "getCalendarCatalogConfigs",
    { setCalendarTransactionType: true },
    days,
    ".quorv-type-out",
  ],
  [
    "CalendarBlockCL2",
    "getCalendarCatalogConfigs",
    { setCalendarRoundedEdges: true },
    days,
    ".quorv-rounded-edges",
  ],
  ["EntitySelectorBlockES1Icons", "getAccessibilityEntityText", ["Pets"], entities, "[aria-label^='Pets,']"],
  ["CalendarBlockCL3", "setTransactionTypeClass", ["bank"], days, ".quorv-calendar-day.bank"],
  [
    "TriviaBlockTRV1",
    "getTriviaConfigs",
    { showPaginationAsIndicators: true },
    question,
    ".quorv-trivia-indicator",
  ],
  ["PieChartPC1", "getPieChartConfigs", { grayColorsPalette: ["rgb(1, 2, 3)"] }, ring, ownColor],
  ["PieChartPC1", "getPieOptions", { drawCenterLine: true, centerLineWidth: 9 }, ring, ".quorv-centerLine"],
  ["PieChartPC1", "getGraphPalette", ["rgb(1, 2, 3)"], ring, ownColor],
  ["PieChartPC1", "getPieGrayColors", ["rgb(1, 2, 3)"], ring, ownColor],
  ["PieChartPC1", "getPieGraphPalette", ["rgb(1, 2, 3)"], ring, ownColor],
  ["CounterBlockSCR1", "getCounterBlockDefaultConfig", quickly, score, ".quorv-counter-bar-animated"],
])(
  "a host's version of %s is drawn with the result of its %s: %o",
  async (name, method, config, block, change) => {
    // A case such as "-img" expects that the picture is there with empty settings and gone with
    // the bank's.
    const isAdded = !change.startsWith("-");
    const isInStory = () => findAll(`.pstory-frame ${change.replace(/^-/, "")}`).length > 0;
    // Each call makes a new subclass, so the result of the first round cannot remain on the
    // prototype in the second, and our own class is not touched in either.
    const show = (result: object) => {
      class BankVersion extends (blockClasses[name] as BlockClass) {}
      // The method is put on the prototype because its name is known only from the table. Being on
      // the subclass, it hides the inherited one.
      Object.assign(BankVersion.prototype, { [method]: () => result });
      const uxCtrl = skinWith(block.type, { blockClass: BankVersion });
      openStory([{ id: "only", blocks: [block] }], texts, { data, uxCtrl });
    };
    // The first round, with empty settings, is the control. It proves that the difference comes
    // from the value in the table and not from the version itself, and that the block can be drawn
    // when a method returns nothing useful.
    show({});
    expect(isInStory()).toBe(!isAdded);
    show(config);
    // Some parts appear only after a delay or an animation, so the result is awaited; the control
    // round is read at once.
    await expect.poll(isInStory).toBe(isAdded);
  },
);

/**
 * The list with an entry for all accounts is for the version with tabs, while the other two
 * versions get the plain one.
 */
const choice = { ...accounts, src: "accountsAndAll" };
const twoEntities = { ...entities, options: [entity, { ...entity, id: "pets" }] };
const tabs = { type: "tabs", tabs: [{ id: "food", txt: "name" }] };
/**
 * Only the category is compared, because the slice that is passed on carries more than that.
 */
const slice = expect.objectContaining({ category: 5 });

// Each inner list of calls holds the arguments of one call, so [[]] means once without arguments
// and [[0], [1]] means once for each of two entities, by index. A case with a selector at its end
// is about a method that runs only after a click.
test.each<[name: string, method: string, block: BlockDefinition, calls: unknown[][], pressed?: string]>([
  ["AccountSelectorBlockV2", "setThemeClasses", accounts, [[]]],
  ["AccountSelectorBlockASWT4", "setTabsThemeClasses", choice, [[]]],
  ["AccountSelectorBlockASNT4", "setThemeClasses", accounts, [[]]],
  ["EntitySelectorBlockES1Icons", "setThemeClasses", entities, [[]]],
  ["EntitySelectorBlockES1Icons", "getAccessibilityEntityText", twoEntities, [[0], [1]]],
  ["EntitySelectorBlockES1Icons", "onEntityMovement", twoEntities, [[1]], "#right"],
  ["TabsTB1", "setThemeClasses", tabs, [[]]],
  ["PieChartPC1", "setThemeClasses", ring, [[]]],
  ["PieChartPC1", "updatePieInfoValues", ring, [[slice]]],
  ["PieChartPC1", "createDataString", ring, [[]]],
  ["ComparableChartCC3", "tabClickListener", spending, [[4]], ".quorv-month-picker-item"],
  ["CalendarBlockCL3", "setTransactionTypeClass", days, [[[expect.objectContaining({ id: "rent" })]]]],
])("a host's version of %s has its own %s", (name, method, block, calls, pressed) => {
  const own = vi.fn(() => "");
  class BankVersion extends (blockClasses[name] as BlockClass) {}
  Object.assign(BankVersion.prototype, { [method]: own });
  const uxCtrl = skinWith(block.type, { blockClass: BankVersion });
  openStory([{ id: "only", blocks: [block] }], texts, { data, uxCtrl });
  if (pressed) find(`.pstory-frame ${pressed}`).click();
  // The whole list of calls is compared, so a method that is called twice, or with an extra
  // argument, fails as well.
  expect(own.mock.calls).toEqual(calls);
});

// The subclass calls our method, changes one value in the group it gets and returns the whole.
// This works only as long as the groups are objects that can be written to, and as long as the
// block reads the returned object.
test("a host's version changes one group of our settings in place", () => {
  class BankLine extends (blockClasses.DotsLineChartBlockLC2 as BlockClass) {
    getLineChartCatalogConfigs() {
      const { prototype } = blockClasses.DotsLineChartBlockLC2 as BlockClass;
      // Looked up by name on our prototype, as the type of the class does not list the method, and
      // called with the bank's instance so that it sees the bank's own overrides.
      const settings = Reflect.get(prototype, "getLineChartCatalogConfigs").call(this);
      settings.areaConfig.area_display = true;
      return settings;
    }
  }
  const line = { ...spending, type: "line-chart" };
  const uxCtrl = skinWith(line.type, { blockClass: BankLine });
  openStory([{ id: "only", blocks: [line] }], texts, { data, uxCtrl });
  expect(findAll(".quorv-line-area")).toHaveLength(1);
});

// If a method returned a shared object, one bank's edit would show in every later block of that
// class. So the settings are read, changed and read again.
test.each([
  ["BarChartBlockBC2", "getBarChartConfigs"],
  ["DotsLineChartBlockLC2", "getLineChartCatalogConfigs"],
  ["PieChartPC4", "getPieChartConfigs"],
  ["TriviaBlockTRV1", "triviaConfig"],
])("changes by a host in the settings of %s.%s do not affect ours", (name, method) => {
  const { prototype } = blockClasses[name] as BlockClass;
  // Called on the prototype itself, without an instance, so the listed methods must not need
  // anything that a constructor sets.
  const read = () => Reflect.get(prototype, method).call(prototype);
  const before = JSON.stringify(read());
  const own = read();
  // Marks the settings and each of their direct groups. Object() turns null or undefined into a
  // new object, on which Object.assign does not throw.
  for (const part of [own, ...Object.values(own)]) Object.assign(Object(part), { added: true });
  expect(JSON.stringify(read())).toBe(before);
});
