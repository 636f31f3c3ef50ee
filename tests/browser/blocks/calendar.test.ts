/*
 * Opens stories with a calendar for May 2026 in a browser and checks the rows, labels and class
 * names on the page. Most of the cases share one month and one small table of bills, and vary the
 * skin, the settings or the language. The helpers look elements up again at each call, so a check
 * after a click sees the current labels. Settings, device type and templates are shared state, so
 * a test changes them before it opens its story.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { browserDetector, html, registerTemplates, settings, weekDays } from "#core";
import type { BlockDefinition } from "#processing";
import { type BlockClass, blockClasses, type StoryConfig } from "#story";
import { openStory } from "../open-story";
import { find, findAll } from "../read-page";
import { skinWith } from "./skin-with";

/**
 * The dates leave the weeks from the 10th, the 17th and the 31st empty if weeks begin on Sunday.
 * The refund at 23:30 UTC must still count for the 6th: only with it does that day have both "C"
 * and "D". On the 27th an empty type stands beside a "C".
 */
const bills = {
  type: "PTable",
  cols: ["id", "date", "transaction", "amount", "debitOrCredit"],
  rows: [
    ["rent", "2026-05-01", "Rent", 3100, "D"],
    ["refund", "2026-05-06T23:30:00.000Z", "Refund", 20, "C"],
    ["phone", "2026-05-06", "Phone", 45, "D"],
    ["salary", "2026-05-27", "Salary", 3300, "C"],
    ["gift", "2026-05-27", "Gift", 50, ""],
    ["power", "2026-05-28", "Power", 236.4, "D"],
  ],
};

/**
 * Sources and dates are expressions: inner quotes make a literal, while a bare word such as
 * "bills" is looked up in the data. The default, the 19th, lies in a week without transactions, so
 * the week chosen at first is not one that can be clicked.
 */
const month: BlockDefinition = {
  type: "calendar",
  id: "days",
  actionableSrc: "bills",
  highlightedSrc: "['2026-05-28']",
  markedRange: [2],
  startDate: "'2026-05-01'",
  endDate: "'2026-05-31'",
  default: "'2026-05-19'",
  bottomText: "line",
};
const list: BlockDefinition = { type: "tranList", src: "bills" };
const texts = { line: "{{Amount 236.4}} to go" };

const open = (blocks: BlockDefinition[], config?: Partial<StoryConfig>) =>
  openStory([{ id: "only", blocks }], texts, { data: { bills }, ...config });

// Tests below change both values, so they are set again here; otherwise the expected weeks would
// depend on the order of the tests.
beforeEach(() => settings.setConfig({ calendarSunFirst: true, setCalendarTransactionType: undefined }));
afterEach(() => browserDetector.setDeviceType(null));

const weeks = () => findAll(".quorv-clickable-calendar-row");
const spoken = () => weeks().map(({ ariaLabel }) => ariaLabel);
const classesOf = (day: string) =>
  findAll(".quorv-calendar-day").find(({ textContent }) => textContent?.trim() === day)?.className;

test("weeks with transactions can be chosen by touch and keyboard, and only one on the page is chosen", async () => {
  open([month, { ...month, id: "again", default: undefined }, list]);
  const offered = [
    "May 1st 2026 to May 2nd 2026",
    "May 3rd 2026 to May 9th 2026",
    "May 24th 2026 to May 30th 2026",
  ];
  expect(spoken()).toEqual([...offered, ...offered]);
  expect(find(".quorv-calendar-row.quorv-selected").textContent).toContain("19");

  // Each calendar offers three weeks, so the fourth row is the first week of the second calendar.
  // Choosing there and then in the first calendar shows that the earlier choice is taken back
  // across blocks.
  const [first, , , other] = weeks();
  other?.click();
  expect(spoken()[3]).toBe(`selected, ${offered[0]}`);
  first?.focus();
  await userEvent.keyboard(" ");
  expect(spoken()).toEqual([`selected, ${offered[0]}`, ...offered.slice(1), ...offered]);
  expect(findAll(".quorv-calendar-row.quorv-selected")).toEqual([first]);
});

test("a week scrolls to its first payment, which is below the month if that is pinned", async () => {
  browserDetector.setDeviceType("quorv-mobile");
  const uxCtrl = skinWith("calendar", { version: "CL-2" });
  settings.setConfig({ supportCollapse: true, calendarCollapse: true });
  // Payments p0 to p29 are on the 4th and p30 to p59 on the 28th, so two weeks can be clicked and
  // the second one must lead to p30. The descriptions repeat up to eight times, which gives the
  // rows different heights, so a position cannot be worked out from a fixed row height.
  const rows = Array.from({ length: 60 }, (_, i) => [
    `p${i}`,
    `2026-05-${i < 30 ? "04" : "28"}`,
    "A shop ".repeat(i % 9),
    i,
    "D",
  ]);
  open([month, list], { uxCtrl, data: { bills: { ...bills, rows } } });
  find(".pstory-frame").style.minHeight = "1200px";
  weeks()[1]?.click();
  await expect.poll(() => find(".pstory-fixed .quorv-calendar-month")).not.toBeNull();
  const distance = () => {
    const [payment, pinned] = [find("#quorv-table-row-p30"), find(".quorv-calendar-month")];
    // Rounding down to steps of 20 pixels gives 0 only if the payment starts 0 to just under 20
    // pixels below the month. A payment hidden behind the month gives -1 or less.
    return Math.floor((payment.getBoundingClientRect().top - pinned.getBoundingClientRect().bottom) / 20);
  };
  await expect.poll(distance).toBe(0);
});

test("amounts below the month are formatted, and read aloud in words", () => {
  open([month]);
  expect(find("#quorv-calendar-bottom-text").textContent).toBe("$236 to go");
  expect(find(".quorv-accessibility-calendar").textContent?.trim()).toMatch(/highlighted , \$236 to go$/);
});

test("a calendar without data shows only the days, or nothing", () => {
  vi.spyOn(console, "error").mockReturnValue();
  open([{ ...month, actionableSrc: "missing", highlightedSrc: "missing" }]);
  expect(classesOf("31")).toBe(
    "quorv-calendar-day quorv-disabled quorv-available quorv-left-edge quorv-right-edge",
  );
  expect(weeks()).toEqual([]);
  open([{ ...month, startDate: "missing" }]);
  expect(findAll(".quorv-calendar-row")).toEqual([]);
});

const marked = "quorv-calendar-day quorv-bold quorv-action";
// The 6th has money in and out, the 27th money in and a row without a type. CL3 tells these apart
// as "both" and "semi-in", whereas CL4 marks both days as "in". The block's own class reaches the
// frame only in the first case.
test.each([
  ["CalendarBlock", "", "", "pstory-block-calendar own"],
  ["CalendarBlockCL2", "", "", "pstory-block-calendar-cl2 "],
  ["CalendarBlockCL3", "quorv-type-both ", "quorv-type-semi-in ", "pstory-block-calendar-cl3 "],
  ["CalendarBlockCL4", "quorv-type-in ", "quorv-type-in ", "pstory-block-calendar-cl4 "],
])("%s colours a day by its transactions, or not", (name, onThe6th, onThe27th, frame) => {
  const draw = () =>
    open([{ ...month, class: "own" }], { uxCtrl: skinWith("calendar", { blockClass: blockClasses[name] }) });
  draw();
  expect(find(".pstory-block-frame").className).toBe(`pstory-block-frame ${frame}`);
  expect(classesOf("06")).toBe(`${marked} ${onThe6th}quorv-available`);
  expect(classesOf("27")).toBe(
    `${marked} ${onThe27th}quorv-available quorv-range after-first-quorv-calendar-range`,
  );
  expect(findAll(".quorv-dot").length > 0).toBe(name !== "CalendarBlockCL4");
  settings.setConfig({ setCalendarTransactionType: false });
  draw();
  expect(classesOf("06")).toBe(`${marked} quorv-available`);
});

test.each([
  ["en", true, ["Sun", "Sat"], "31"],
  ["en", false, ["Mon", "Sun"], "25"],
  ["he", true, ["א׳", "ש׳"], "31"],
  ["fr", false, ["L", "D"], "25"],
  ["en-GB", false, ["Mon", "Sun"], "25"],
  ["fr_CA", false, ["L", "D"], "25"],
])(
  "the month in %s, with calendarSunFirst %s, has heads of columns %j, and its last week begins with %s",
  (lang, calendarSunFirst, heads, lastWeek) => {
    // French heads are also stored under the key with an underscore, while "en-GB" gets no entry
    // here and must still show English ones. May 31st 2026 is a Sunday: it stands alone in the
    // last row if weeks begin on Sunday, and otherwise ends the row that begins with the 25th.
    Object.assign(weekDays, { fr_CA: weekDays.fr });
    settings.setConfig({ calendarSunFirst });
    open([month], { lang });
    const columns = findAll(".quorv-calendar-week-day").map(({ textContent }) => textContent);
    expect([columns[0], columns[6]]).toEqual(heads);
    expect(findAll(".quorv-calendar-row").pop()?.querySelector(".circleText")?.textContent).toBe(lastWeek);
  },
);

test("a host's calendar draws its days with a template of its own", () => {
  registerTemplates({ bankDay: ({ dayItem }) => html`<p class="bank">${dayItem}</p>` });
  class BankCalendar extends (blockClasses.CalendarBlockCL2 as BlockClass) {
    /**
     * As a field, this is set on the instance after the base constructor has returned, so it takes
     * effect only for calls made later than that.
     */
    getDayTemplate = () => "bankDay";
  }
  open([month], { uxCtrl: skinWith("calendar", { blockClass: BankCalendar }) });
  expect(findAll(".quorv-clickable-calendar-row .bank").map(({ textContent }) => textContent)).toContain(
    "27",
  );
});
