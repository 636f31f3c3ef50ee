/*
 * Draws single insight cards in a real browser and compares what can be read, measured or clicked
 * with what a record should give. A record names its layout in teaserTemplate and carries its data
 * in teaserBlocks, and showCard turns it into the element that the tests inspect. The constants at
 * the top are shared blocks, which the tests combine with a few of their own, so changing a text
 * there changes many expected strings. Language, settings, registered layouts and the page's
 * styles are global: a test has to change them before it draws the card, and several put them back
 * through onTestFinished.
 */
import { expect, onTestFinished, test, vi } from "vitest";
import { page } from "vitest/browser";
import { html, logger, registerTemplates, settings, storySettings } from "#core";
import { Block, setUpTeasers, type TeaserBlock, teaserBlocks } from "#teasers";
import { find, findAll, read, readFromLeft, showCard, text, widgetEvent } from "./show-card";

/**
 * Read from a drawn card, these three blocks give "03/ 05 Rent is due It leaves on the 8th.",
 * which is the start of the text expected from the layouts below.
 */
const header = [
  { blockId: "date", type: "date-box", date: "2021-03-05" },
  text("title", "Rent is due"),
  text("teaser-text", "It leaves on the 8th."),
];

/**
 * Value and label belong together by the number at the end of their ids. Layouts find blocks by
 * id, so a later block with the same id can take the place of one of these.
 */
const figures = [
  text("box-value1", "$900"),
  text("box-label1", "Rent"),
  text("box-value2", "$1,200"),
  text("box-label2", "On your account"),
];

/**
 * The second option is inactive, so "Later" is missing from the expected texts. The placeholder
 * holds a hexadecimal code point: 1F4B8 becomes 💸.
 */
const buttons = {
  blockId: "buttons",
  type: "buttons",
  options: [
    { text: "Pay {{Emoji 1F4B8}} now", active: true },
    { text: "Later", active: false },
  ],
};

/**
 * Gives five options, from "A" with "1" to "E" with "5". That is more than the entity layout
 * shows: the expected text there stops at "C 3".
 */
const entities = {
  blockId: "entity-selector1",
  type: "entity-selector",
  options: [..."ABCDE"].map((text, index) => ({ text, text2: `${index + 1}` })),
};

/**
 * A row has no keys, so a cell gets its meaning from the name at the same position in cols. The
 * currency is in txCurrency here, but in currencyCd in the table below.
 */
const questioned = {
  blockId: "transactionDisplay",
  type: "tranList",
  cols: ["category", "date", "amount", "description", "txCurrency"],
  rows: [["dining", "2021-02-09", 40.5, "Harbour Kitchen", "€"]],
};

/**
 * The rows differ in length on purpose of the expected text: the second lacks a currency, the
 * third also ends early and has no date. Both still show their amounts with €, and an empty date
 * or account is skipped.
 */
const transactions = {
  blockId: "txList",
  type: "tranList",
  cols: ["transaction", "date", "accountNumber", "amount", "currencyCd"],
  rows: [
    ["Landlord", "2021-02-08", "*12", 900, "€"],
    ["Harbour Kitchen", "2021-02-09", null, 40.5],
    ["Bus", null, "*12", 3],
  ],
};

// The second value holds fragments of the expected log lines. An empty list means that a readable
// date must cause no complaint.
test.each([
  [{ type: "date-box", date: "2021-03-05" }, []],
  [{ type: "date", date: "2021-03-05" }, ["has the unknown type 'date'"]],
  [{ type: "date-box", date: "next week" }, ["can't be read: 'next week'"]],
])("the debug log says what is wrong with the date %j", (date, lines) => {
  const log = vi.spyOn(logger, "debug");
  showCard({ teaserTemplate: "simpleText", teaserBlocks: [{ blockId: "date", ...date }] });
  // Other debug lines about the same card don't count, so this test says nothing about them.
  const written = log.mock.calls.filter(([line]) => line.startsWith("The date of the insight"));
  expect(written).toEqual(lines.map((line) => [expect.stringContaining(line)]));
});

test("the debug log names a block whose id no layout has, except in layouts of hosts", () => {
  // Registering a layout under a new name makes it a host's own. Its ids can't be known, so an
  // unfamiliar block id is no reason for a message there.
  registerTemplates({ bankCard: () => html`<div class="quorv-teaser-template-inner"></div>` });
  const log = vi.spyOn(logger, "debug");
  const teaserBlocks = [...header, ...figures, text("box-valeu1", "$900")];
  showCard({ teaserTemplate: "doubleBox", teaserBlocks });
  showCard({ teaserTemplate: "bankCard", teaserBlocks });
  // Both cards were drawn under one spy. Comparing the whole list of calls shows that doubleBox
  // caused one line and bankCard none.
  expect(log.mock.calls).toEqual([[expect.stringContaining("has a block 'box-valeu1'")]]);
});

test("the debug log names the action of an option that the insight doesn't have", () => {
  const log = vi.spyOn(logger, "debug");
  // Three cases in one list: "pay" matches an action of the record, "wiat" matches none, and the
  // last option names no action at all. Just the second may be logged.
  const options = [{ id: "pay", action: "pay" }, { id: "wait", action: "wiat" }, { id: "close" }];
  const teaserBlocks = [...header, { blockId: "buttons", type: "buttons", options }];
  showCard({ teaserTemplate: "textAndButton", teaserBlocks, actions: [{ actionId: "pay" }] });
  expect(log.mock.calls).toEqual([[expect.stringContaining("has no action 'wiat'")]]);
});

// Each row has a layout, the blocks it gets besides the header, and the text these add. The pie
// has labels 1 and 3 without 2, so a gap in the numbering must not end the list.
test.each<[string, TeaserBlock[], string]>([
  ["simpleText", [], ""],
  ["textAndButton", [buttons], "Pay 💸 now"],
  ["doubleBox", [...figures, buttons], "$900 Rent $1,200 On your account Pay 💸 now"],
  ["verticalBarAndBox", [text("box-label", "March"), text("box-value", "$900")], "March $900"],
  ["pie", [text("label1", "Rent"), text("label3", "Food")], "Rent Food"],
  ["imageAndText", [buttons], "Pay 💸 now"],
  ["entitySelector", [entities], "A 1 B 2 C 3"],
  ["Calendar", [text("outGoingLabel", "Out"), text("outGoingValue", "$900")], "Out $900"],
  [
    "txList",
    [transactions],
    "Landlord 02/08/2021February 8th 2021 | *12 €900.00 " +
      "Harbour Kitchen 02/09/2021February 9th 2021 €40.50 Bus *12 €3.00",
  ],
])("the layout %s shows date, title, sentence, and its own content", (teaserTemplate, blocks, rest) => {
  const card = showCard({ teaserTemplate, teaserBlocks: [...header, ...blocks] });
  // For simpleText the rest is empty, and trim removes the space that the template string would
  // leave at the end.
  expect(read(card)).toBe(`03/ 05 Rent is due It leaves on the 8th. ${rest}`.trim());
});

test("a question about a transaction shows the transaction in its own currency, or none if the insight has none", () => {
  // Draws a fresh card for each call but reads just the container of the question, so date, title
  // and other parts of the card don't matter here.
  const ask = (...blocks: TeaserBlock[]) => {
    showCard({
      teaserTemplate: "transactionFeedback",
      teaserBlocks: [text("questionText", "What for?"), ...blocks],
    });
    return read(find(".quorv-feedback-bubbles-container"));
  };
  expect(ask(questioned)).toBe("What for? 02/09/2021February 9th 2021 €40.50 Harbour Kitchen");
  expect(ask()).toBe("What for?");
  // Searches the whole document, so a picture left over from the card drawn before would fail the
  // test too.
  expect(document.querySelector("img")).toBeNull();
});

// Either gap is enough: with no layout name, or with a layout but an empty list of blocks, the
// card falls back to the record's text.
test.each([
  ["a layout", { teaserTemplate: "" }],
  ["blocks", { teaserTemplate: "doubleBox", teaserBlocks: [] }],
])("a record without %s is shown as a sentence, without date and title", (_, record) => {
  expect(read(showCard({ ...record, text: "Rent is due." }))).toBe("Rent is due.");
});

// The first date is 23:30 in UTC, which is already 6 March further east, yet the 5th is expected.
// The second is local midnight, where month 2 means March. A lone day is trimmed and padded, so "
// 3 " gives "03"; other words stay as they are, and the string "undefined" counts as empty.
test.each([
  ["2021-03-05T23:30:00.000Z", "03/ 05"],
  [new Date(2021, 2, 5).getTime(), "03/ 05"],
  [" 3 ", "03"],
  ["soon", "soon"],
  ["", ""],
  ["undefined", ""],
])("the date %j is written as %j", (date, written) => {
  showCard({ teaserTemplate: "simpleText", teaserBlocks: [{ blockId: "date", type: "date-box", date }] });
  expect(read(find(".pstory-block-date-box"))).toBe(written);
});

test("a host's own layout gets the year of a date if the host's dates have one", () => {
  registerTemplates({
    "bank-card": ({ date }) => html`<p>${date.day}.${date.month}.${date.year}</p>`,
  });
  // The default format has no year, so date.year adds nothing and the text ends with the dot
  // before it.
  expect(read(showCard({ teaserTemplate: "bank-card", teaserBlocks: header }))).toBe("05.03.");
  // Registered before the format changes, so that a failing assertion can't leave the year in the
  // dates of later tests.
  onTestFinished(() => void setUpTeasers());
  setUpTeasers().getDateFormat = () => "dd/mm/yy";
  expect(read(showCard({ teaserTemplate: "bank-card", teaserBlocks: header }))).toBe("05.03.21");
});

test("transactions have the columns of cards and the customer's language, also with a configuration for stories", () => {
  const { cols, rows } = transactions;
  // Takes the first row apart to rebuild it with translated cells. The default [] keeps the
  // destructuring valid for the type checker, to which the first row may be undefined.
  const [[_name, date, account, amount, currency] = []] = rows;
  // Cells may be objects with a value per language. The Hebrew amount is 0, so picking the wrong
  // language would show in the expected €900.00.
  const landlord = [{ he: "בעל הבית", en: "Landlord" }, date, account, { he: 0, en: amount }, currency];
  // The null row comes first and has to be skipped, or the landlord would not be the first one
  // found. The configuration maps names for stories, and the columns must still be found by the
  // names in cols.
  const table = {
    ...transactions,
    cols,
    rows: [null, landlord] as unknown[][],
    configObject: { configOptions: {}, dataSourceMap: { txName: "transaction" } },
  };
  const card = showCard({ teaserTemplate: "txList", teaserBlocks: [table] });
  expect(read(find(".quorv-upper-row"))).toBe("Landlord");
  expect(read(card)).toContain("€900.00");
});

test("an invalid block is left out, and the rest of the card is shown", () => {
  // Each block breaks a different expectation, such as an object where a list belongs or a number
  // as an address. The date has the same id as the valid one in the header and comes after it, so
  // it wins and the card shows no date.
  const odd = [
    { blockId: "buttons", type: "buttons", options: { text: "Pay" } },
    { blockId: "date", type: "date-box", date: {} },
    { blockId: "box-icon1", type: "image", url: 7 },
    { blockId: "box-value1", type: "text", text: 900 },
    { blockId: "box-value2", type: "text", text: null },
    { blockId: "transactionDisplay", type: "tranList", cols: 3, rows: [[1]] },
  ] as unknown as TeaserBlock[];
  vi.spyOn(console, "error").mockReturnValue();
  const card = showCard({ teaserTemplate: "doubleBoxWithIcons", teaserBlocks: [...header, ...odd] });
  // A number as text is not an error: 900 is shown as "900", while null leaves its box without a
  // value.
  expect(read(card)).toBe("Rent is due It leaves on the 8th. 900");
});

test("drawing changes nothing in the record, so that a list can draw it again", () => {
  const record = { teaserTemplate: "txList", teaserBlocks: [...header, entities, transactions, buttons] };
  // Kept as a string, because a reference to the record would change along with it and the
  // comparison at the end would prove nothing.
  const before = JSON.stringify(record);
  const first = showCard(record).outerHTML;
  // Equal markup also means that the output may not contain anything that differs between two
  // drawings, such as a counter in an id.
  expect(showCard(record).outerHTML).toBe(first);
  expect(JSON.stringify(record)).toBe(before);
});

const months = [
  { value: 900, label: "$900" },
  { value: 400, label: "$400", selected: true },
];

// The odd fields are laid over the block, and the result must look like the block alone. So 1
// counts as true, "0" removes the option as if the list were empty, "75%" equals 0.75, and a flat
// list of cells counts as one row.
test.each<[odd: object, layout: string, block: TeaserBlock]>([
  [
    { options: { text: "Pay", active: 1 } },
    "textAndButton",
    { ...buttons, options: [{ text: "Pay", active: true }] },
  ],
  [{ options: [{ text: "Pay", active: "0" }] }, "textAndButton", { ...buttons, options: [] }],
  [
    {
      series: [
        { ...months[0], value: "$900.00" },
        { ...months[1], selected: "true" },
      ],
    },
    "verticalBar",
    { blockId: "chart", type: "bar-chart", series: months },
  ],
  [
    { series: [null, months[1]] },
    "verticalBar",
    { blockId: "chart", type: "bar-chart", series: [{ value: null }, months[1]] },
  ],
  [{ rows: transactions.rows[0] }, "txList", { ...transactions, rows: transactions.rows.slice(0, 1) }],
  [{ rows: [], cols: [] }, "txList", { ...transactions, rows: undefined }],
  [
    { options: [{ text: "A", spendingPercentage: "75%" }] },
    "entitySelector",
    { ...entities, options: [{ text: "A", spendingPercentage: 0.75 }] },
  ],
])("a server's odd %j on a card counts as what it means", (odd, teaserTemplate, block) => {
  // Called without fields it draws the plain block, which serves as the expected markup.
  const draw = (fields = {}) =>
    showCard({ teaserTemplate, teaserBlocks: [...header, { ...block, ...fields }] }).outerHTML;
  expect(draw(odd)).toBe(draw());
});

test("texts keep their formatting and no other markup", () => {
  // The id and the status end up in attributes and contain quotes, which must not end the
  // attribute. The title mixes an entity, an allowed tag and a forbidden one.
  const card = showCard({
    id: '"><b>',
    status: 'read" onclick="alert()' as "read",
    highlighted: true,
    teaserTemplate: "simpleText",
    teaserBlocks: [
      text("title", "Rent &amp; <b>more</b><img src=x onerror=alert()>"),
      text("teaser-text", "Paid {{Emoji 1F600}}"),
    ],
  });
  expect(find(".quorv-insight-title-text b").textContent).toBe("more");
  expect(read(card)).toBe("Rent & more Paid 😀");
  // An accessible name is plain text, so the bold tag has to be gone and the entity decoded.
  expect(find(".quorv-accessibility-read").ariaLabel).toMatch(/^Rent & more, /);
  expect(card.querySelector("img, [onclick]")).toBeNull();
  // The id is read back with its quote and brackets, which shows that they were escaped and not
  // cut out.
  expect(card.id).toBe('quorv-teaser-template_"><b>');
});

test.each(["doubleBox", "doubleBox2"])(
  "a card with the layout %s is one button, whose name has all texts of the card",
  async (layout) => {
    const link = { ...buttons, options: [{ text: "See more", active: true }] };
    const record = { teaserTemplate: layout, teaserBlocks: [...header, ...figures, link] };
    showCard({ ...record, status: "new", highlighted: true });
    const rest = "It leaves on the 8th. $900, Rent, $1,200, On your account";
    // A string as name also matches a part of the full name. The dot after the title makes the
    // difference: "Highlighted. It" is not found in "Highlighted, Unread. It".
    const named = (title: string) => page.getByRole("button", { name: `${title}. ${rest}` }).elements();
    expect(named("Rent is due, March 5th, Highlighted, Unread")).toEqual([
      find(".quorv-teaser-template-inner"),
    ]);
    // The card itself is the button, so its "See more" option must not appear to a screen reader
    // as a second one or as a link.
    expect(page.getByRole("button").elements()).toHaveLength(1);
    expect(page.getByRole("link").elements()).toEqual([]);

    // Opening a new card marks it as read, which takes "Unread" out of its name.
    find(".quorv-teaser-template-inner").click();
    expect(named("Rent is due, March 5th, Highlighted")).toHaveLength(1);
  },
);

test("an amount in millions is whole in the largest text of a small phone", async () => {
  await page.viewport(320, 700);
  // Twice the usual 16px, so everything sized in rem doubles while the screen stays 320px wide.
  document.documentElement.style.fontSize = "32px";
  document.body.id = "quorv-responsive-container";
  onTestFinished(() => {
    document.documentElement.removeAttribute("style");
    document.body.removeAttribute("id");
  });
  // These come after figures and repeat two of its ids, so the long amount replaces "$900".
  const box = [text("box-value1", "$1,234,567.89"), text("box-label1", "Left")];
  const card = showCard({ teaserTemplate: "doubleBox", teaserBlocks: [...header, ...figures, ...box] });
  // A range measures the text itself. The element's own box could stay inside the card while the
  // text runs out of it.
  const amount = document.createRange();
  amount.selectNodeContents(find(".quorv-double-box-value"));
  const { right, height } = amount.getBoundingClientRect();
  // The height tells a single line from an amount that was wrapped onto a second one.
  expect([read(find(".quorv-double-box-value")), height < 50]).toEqual(["$1,234,567.89", true]);
  expect(right).toBeLessThan(card.getBoundingClientRect().right - 16);
});

test("a picture that can't be loaded is replaced by the default one for its block", async () => {
  // The address is a bare name, and the file type is the word "undefined". The expected path shows
  // the name in lower case with png as the type.
  const image = { blockId: "main-image", type: "image", url: "HOUSE", fileType: "undefined", alt: "A house" };
  showCard({ teaserTemplate: "image", teaserBlocks: [image] });
  const picture = find(".quorv-image");
  // Checked at once, before the browser can report that loading failed. The change to the default
  // picture comes later, hence the poll below.
  expect(picture.getAttribute("src")).toBe("/assets/teaser_images/house.png");
  await expect.poll(() => picture.getAttribute("src")).toBe("/assets/teaser_images/teaser-image-default.png");
});

test("a picture in a block of an unknown type is asked from no other server", async () => {
  // Types are case-sensitive, so "Image" is not the known "image". The address has no scheme and
  // must not be completed to one on another host.
  const image = { blockId: "main-image", type: "Image", url: "else.example/house", alt: "A house" };
  showCard({ teaserTemplate: "image", teaserBlocks: [image] });
  const picture = find(".quorv-image") as HTMLImageElement;
  expect(new URL(picture.src, location.href).host).toBe(location.host);
  await expect.poll(() => picture.getAttribute("src")).toContain("/assets/");
});

test("a block that can't be drawn is left out and logged, and the rest of the card works", () => {
  const log = vi.spyOn(console, "error").mockReturnValue();
  // Fails while drawing, at a point where the card already has its layout and other blocks.
  class Broken extends Block {
    override getHtmlTemplateId() {
      return undefined;
    }
    override render(): never {
      throw new Error("no data");
    }
  }
  teaserBlocks.registerBlock("broken", { blockClass: Broken });
  const chart = { blockId: "chart", type: "broken" };

  showCard({ status: "new", teaserTemplate: "verticalBar", teaserBlocks: [...header, chart] });
  find(".quorv-teaser-template-inner").click();
  // The click is still reported, so an error in one block must not stop the card from getting its
  // listeners.
  expect(widgetEvent).toHaveBeenCalledOnce();
  expect(log).toHaveBeenLastCalledWith(
    "<< ERROR >>: The block 'chart' of the insight 'rent' can't be shown: Error: no data",
  );

  // Without a layout there is nothing to put the blocks in, so the result is null and not an empty
  // card.
  expect(showCard({ teaserTemplate: "nobodyKnows", teaserBlocks: header })).toBeNull();
  expect(log).toHaveBeenLastCalledWith(
    "<< ERROR >>: InsightCard.start() - Couldn't find template: 'nobodyKnows'",
  );
});

test("a month on a card begins its weeks with the day of the project and marks days and ranges; without a date it is not drawn", () => {
  // Must be set before the month is drawn. 1 May 2021 was a Saturday, so a week from Monday has
  // five empty cells before "01"; a week from Sunday would have six.
  settings.setConfig({ calendarSunFirst: false });
  const month = {
    blockId: "calendar1",
    type: "calendar",
    startDate: "2021-05-01",
    endDate: "2021-05-31",
    actionableSrc: [{ date: "2021-05-02" }, { date: "2021-05-02T10:00:00.000Z" }],
    highlightedSrc: ["2021-05-10"],
    markedRange: [1],
  };
  const show = (change = {}) =>
    showCard({
      teaserTemplate: "Calendar",
      teaserBlocks: [{ ...month, ...change }, text("outGoingValue", "$9")],
    });
  const card = show();
  const days = findAll(".quorv-calendar-day");
  expect(days.slice(0, 7).map(read)).toEqual(["", "", "", "", "", "01", "02"]);
  // The 2nd is listed twice, once with a time, and must be marked as one day.
  expect(findAll(".quorv-bold").map(read)).toEqual(["02"]);
  // The range starts at the highlighted 10th and goes on for the one day in markedRange. The cell
  // before it, the 9th, carries the class for the beginning of the range.
  expect(findAll(".quorv-range").map(read)).toEqual(["10", "11"]);
  expect(find(".first-quorv-calendar-range").textContent?.trim()).toBe("09");
  expect(card.classList).toContain("quorv-teaser-template-calendar");

  // Looks the container up again on each call, because every showCard draws a new one.
  const width = () => find(".quorv-calendar-container").clientWidth;
  const besideTotals = width();
  showCard({ teaserTemplate: "Calendar", teaserBlocks: [month] });
  expect(width()).toBe(find(".teaser-body").clientWidth);
  expect(width()).toBeGreaterThan(besideTotals);

  // Without an end there is no month to draw. The totals stay, and the card must lose the calendar
  // class as well.
  const withoutDays = show({ endDate: undefined });
  expect(read(withoutDays)).toContain("$9");
  expect(withoutDays.classList).not.toContain("quorv-teaser-template-calendar");
});

test("in Hebrew the amounts of a card have their minus in front", () => {
  storySettings.setLanguage("he");
  // The language is shared by all cards, so it is reset even if an assertion fails.
  onTestFinished(() => storySettings.setLanguage());
  const teaserBlocks = [
    text("box-value1", '-₪366<span class="quorv-decimals">.40</span>'),
    text("box-value2", "-3%"),
    text("teaser-text", "היתרה שלך היא -₪850 היום"),
  ];
  const card = showCard({ teaserTemplate: "doubleBox", teaserBlocks });
  card.dir = "rtl";
  // Compares the order on the screen, not in the markup. In text from right to left the browser
  // may move a leading minus to the other side of the number, which textContent would not reveal.
  expect(readFromLeft(card)).toContain("-₪850");
  expect([...card.querySelectorAll(".quorv-double-box-value")].map(readFromLeft)).toEqual([
    "-₪366.40",
    "-3%",
  ]);
});
