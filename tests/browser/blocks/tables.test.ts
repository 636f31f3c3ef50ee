/*
 * Draws the same two payments in each layout of a table and compares the visible text, the spoken
 * labels and, for Hebrew, the place of single characters. The helper showTable opens a story with
 * one table and returns its element, and read reduces an element to the words that can be seen.
 * The last tests go through the points where a skin adds to this: its own table format and
 * template, or a block class registered for another type and class.
 */
import { afterEach, beforeAll, expect, test } from "vitest";
import { browserDetector, html, type PlainMap, registerTemplates } from "#core";
import { type BlockDefinition, getTablesFormat } from "#processing";
import { Skin } from "#skin";
import { blockClasses, blockFactory, type StoryConfig, type StorySkin } from "#story";
import { openStory } from "../open-story";

/**
 * Types belong to columns by position, so "PText" marks the transaction, which has a text for each
 * language. The two rows differ where layouts have to decide something: only the first is
 * scheduled, and the second has a negative amount and no account.
 */
const payments = {
  type: "PTable",
  cols: [
    "id",
    "transaction",
    "date",
    "amount",
    "currencyCd",
    "accountNumber",
    "balance",
    "isScheduled",
    "mode",
  ],
  attributesTypes: [null, "PText"],
  rows: [
    ["p1", { en: "Rent", he: "שכירות" }, "2026-06-01", 900, "€", "*4821", 1100.5, "true", "OUT"],
    ["p2", { en: "Phone", he: "טלפון" }, "2026-06-04", -25, "€", null, 1075.5, "false", "OUT"],
  ],
};

// The browser lays out elements only when they come near the view, but these tests read them at once.
beforeAll(() => document.documentElement.style.setProperty("--quorv-out-of-view", "visible"));

afterEach(() => {
  browserDetector.setDeviceType(null);
});

/** Opens a story of one table. */
function showTable(definition: Partial<BlockDefinition>, config?: Partial<StoryConfig>) {
  // The definition comes last, so a test can replace the type as well as add a class. In the same
  // way, data in config replaces the payments.
  const dialog = { id: "table", blocks: [{ type: "table", src: "payments", ...definition }] };
  const { element } = openStory([dialog], {}, { data: { payments }, ...config });
  return element.querySelector(".pstory-block-table") as HTMLElement;
}

/** The visible text of an element, without texts for screen readers. */
function read(element?: HTMLElement | null) {
  // The hidden texts are removed from the page itself, not from a copy, so anything that needs
  // them must be checked before calling this.
  for (const hidden of element?.querySelectorAll(".quorv-accessibility-read") ?? []) hidden.remove();
  // biome-ignore lint/performance/useDomNodeTextContent: texts on separate lines are separate words
  return element?.innerText.trim().split(/\s+/).join(" ");
}

// A class decides the layout, and of two layout classes txlist2 wins over txlist5 here. Without
// such a class the number of columns decides: six give txlist3, three give txlist4, and no list of
// columns gives txlist1.
test.each([
  [{}, "txlist1", "*4821 Rent 06/01/2026 €900.00"],
  [{ class: "wide quorv-txlist2 quorv-txlist5" }, "txlist2", "Rent 06/01/2026 €900.00"],
  [{ columns: [1, 2, 3, 4, 5, 6] }, "txlist3", "06/01/2026 *4821 Rent Balance €1,100.50"],
  [{ columns: [1, 2, 3] }, "txlist4", "Rent 06/01/2026 €900.00"],
  [{ class: "quorv-txlist5" }, "txlist5", "06/01/2026 Rent €900.00 Balance €1,100.50"],
  [{ class: "quorv-txlist6" }, "txlist6", "06/01/2026 Rent €900.00"],
  [{ class: "quorv-txlist1-new" }, "new-txlist1", "Rent 06/01/2026 | *4821 €900.00"],
])('a table defined with %o has the layout %s and begins with "%s"', (definition, layout, firstRow) => {
  const table = showTable(definition);
  expect(read(table.querySelector(`.pstory-table-${layout} #quorv-table-row-p1`))).toBe(firstRow);
});

test("a list of future payments explains its dots", () => {
  expect(read(showTable({ columns: [1, 2, 3] }).querySelector<HTMLElement>("#quorv-legend-wrapper"))).toBe(
    "Scheduled Estimated",
  );
});

test("screen readers read each row as a text, and where the table begins and ends", () => {
  browserDetector.setDeviceType("quorv-desktop");
  const rows = [...showTable({ class: "quorv-txlist4" }).querySelectorAll<HTMLElement>(".quorv-table-row")];
  // The first row also announces the start of the table and the last row its end. The second
  // payment is not scheduled and is therefore read as anticipated.
  expect(rows.map((row) => row.ariaLabel)).toEqual([
    "This table presents a list of transactions, Table start, Rent, June 1st 2026, €900.00, ",
    ", Phone, anticipated, June 4th 2026, -€25.00,  ,Table end.",
  ]);
  expect(rows.map(({ tabIndex }) => tabIndex)).toEqual([-1, 0]);
});

test("a Hebrew table has Hebrew texts, dates in words, and signs and stars before the digits", () => {
  const table = showTable({ class: "quorv-txlist6" }, { lang: "he" });
  expect(table.querySelector(".quorv-td-date")?.getAttribute("aria-label")).toContain("1 ביוני 2026");
  expect(read(table.querySelector("tr"))).toBe("01/06/2026 שכירות €900.00");
  const [, minus, digits] = table.querySelectorAll("tr:last-child .quorv-amount > span");
  // Equal edges mean that the minus stands directly to the left of the digits, although the text
  // around it runs from right to left.
  expect(minus?.getBoundingClientRect().right).toBe(digits?.getBoundingClientRect().left);

  const cell = showTable({}, { lang: "he" }).querySelector("td") as HTMLElement;
  const [account] = cell.querySelector(".quorv-td-account-number")?.childNodes ?? [];
  // A single character has no element of its own, so a range around it is measured.
  const placeOf = (character: number) => {
    const range = document.createRange();
    range.setStart(account as Text, character);
    range.setEnd(account as Text, character + 1);
    return range.getBoundingClientRect();
  };
  // Character 0 is the star and character 4 the last digit of *4821. The star must be on the left,
  // and the number must end at the right edge of the cell.
  expect(placeOf(0).left).toBeLessThan(placeOf(1).left);
  expect(placeOf(4).right).toBeCloseTo(cell.getBoundingClientRect().right);
});

test("a skin can group the rows for its own layout", () => {
  const uxCtrl = new Skin() as StorySkin;
  const [format] = Object.values(getTablesFormat());
  // An existing format is copied and then set to group by mode. The empty displayColumns comes
  // before the copy, so it only counts if the format has none.
  const byDirection = { displayColumns: {}, ...format, isGroup: true, groupingField: "mode" };
  uxCtrl.getTablesFormat = () => ({ "table-quorv-txlist-grouped": byDirection });
  const group = ({ mode, modeId, rows }: PlainMap & { rows: PlainMap[] }) =>
    html`<p id="${String(modeId)}">${String(mode)}: ${rows.length}</p>`;
  // Format and template are found by the class of the table, each with its own prefix before it.
  // Both payments have the mode OUT, so there is one group of two rows.
  registerTemplates({
    "pstory-block-table-quorv-txlist-grouped": ({ groups }) =>
      html`<div class="pstory-block-frame pstory-block-table">${groups.map(group)}</div>`,
  });
  expect(read(showTable({ class: "quorv-txlist-grouped" }, { uxCtrl }))).toBe("OUT: 2");
});

test("a skin can have transactions drawn in the layouts of a table", () => {
  const blockClass = blockClasses.TransactionListBlock;
  for (const className of ["quorv-feedback", "quorv-subscriptions"]) {
    // One block class is registered for two classes of the same type, and the class in the
    // definition then selects the layout.
    blockFactory.registerBlock("tranList", { blockClass, class: className });
  }
  const feedback = showTable({ type: "tranList", class: "quorv-feedback" });
  expect(read(feedback.querySelector(".quorv-bubble"))).toBe("06/01/2026 €900.00 Rent");

  const cols = ["id", "device", "date", "amount", "currencyCd", "cycle"];
  // Subscriptions need columns that payments lack, such as device and cycle, so this table takes
  // the place of payments under the same name.
  const data = {
    payments: { type: "PTable", cols, rows: [["s1", "Films", "2026-06-01", 9.9, "€", "month"]] },
  };
  const subscriptions = showTable({ type: "tranList", class: "quorv-subscriptions" }, { data });
  expect(read(subscriptions.querySelector(".quorv-table-row"))).toBe(
    "Films Last Payment: 06/01/2026 €9.90/ month",
  );
  // The icon has to be displayed, not just be present in the page.
  expect(subscriptions.querySelector(".quorv-left-icon")?.checkVisibility()).toBe(true);
});
