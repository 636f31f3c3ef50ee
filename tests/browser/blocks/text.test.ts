import { expect, onTestFinished, test } from "vitest";
import { settings, storySettings } from "#core";
import { readFromLeft } from "../read-page";
import { showBlocks } from "./show-blocks";

test.each([
  ["2021-03-15", "en", "March", "15"],
  [" 2021-03-01T23:30:00.000Z ", "en", "March", "1"],
  ["2021-03-15", "he", "מרץ", "15"],
  ["soon", "en", "", ""],
])("a date box shows %s in %s without changing the day", (date, lang, month, day) => {
  const element = showBlocks([{ type: "date-box", date: "day" }], { day: date }, { lang });
  expect(element.querySelector(".pstory-block-date-month")?.textContent).toBe(month);
  expect(element.querySelector(".pstory-block-date-day")?.textContent).toBe(day);
});

test.each([
  ["MM/DD/YY", "03/05/2021"],
  ["DD/MM/YY", "05/03/2021"],
])(
  "a Hebrew screen reader reads dates written as %s in words, and the visible note is unchanged",
  (format, date) => {
    const dateFormat = settings.getConfig("dateFormat");
    onTestFinished(() => settings.setConfig({ dateFormat }));
    settings.setConfig({ dateFormat: format });
    const element = showBlocks(
      [{ type: "txt", txt: "paid", class: "note" }],
      { paid: `Paid on ${date}, <b>at last</b>` },
      { lang: "he" },
    );
    const note = element.querySelector(".pstory-block-note-icon + .pstory-block-note-txt");
    expect(note?.querySelector("b")?.textContent).toBe("at last");
    expect(note?.querySelector("[aria-hidden]")?.textContent).toBe(date);
    expect(note?.querySelector(".quorv-accessibility-read")?.textContent).toBe("5 במרץ 2021");
  },
);

test("screen readers can go from heading to heading", () => {
  const texts = ["quorv-H4", "quorv-H5", "quorv-body"].map((name) => ({
    type: "txt",
    txt: name,
    class: name,
  }));
  const element = showBlocks(texts, {
    "quorv-H4": "Groceries",
    "quorv-H5": "In May",
    "quorv-body": "You spent $5",
  });
  const headings = [...element.querySelectorAll("[role=heading][aria-level]")];
  expect(headings.map(({ textContent }) => textContent)).toEqual(["Groceries", "In May"]);
});

const amount = (value: number, currency: string, format: string) =>
  `{{utils.formatAmount(${value}, '${currency}', '${format}')}}`;

test.each([
  [amount(-1234.5, "₪", "###,###.00"), "₪-1,234.50", "₪-1,234.50"],
  [amount(-1234.5, "₪", "-###.###,00 @"), "-1.234,50 ₪", "₪ -1.234,50"],
  [amount(-1234, "د.إ", "###,###"), "-1,234إ.د", "-1,234إ.د"],
  [amount(1234, "د.إ", "###,###"), "1,234إ.د", "1,234إ.د"],
  [amount(-1234, "AED ", "@###,###"), "AED -1,234", "AED -1,234"],
  ["{{utils.formatAmountInteger(-12, '₪')}}", "-₪12", "-₪12"],
  ["{{utils.formatPercent(-0.5)}}", "-50%", "-50%"],
  ["{{utils.formatAmount(utils.formatAmountInteger(-12, '₪') * 2, '₪', '#')}}", "₪-24", "₪-24"],
])("in a text from the right %s is seen as %s, and without markup as %s", (txt, seen, plain) => {
  const supportHtmlTagInProcessor = settings.getConfig("supportHtmlTagInProcessor");
  onTestFinished(() => {
    settings.setConfig({ supportHtmlTagInProcessor });
    storySettings.setLanguage();
  });
  const show = (isMarkup: boolean) => {
    settings.setConfig({ supportHtmlTagInProcessor: isMarkup });
    const element = showBlocks([{ type: "txt", txt: "total" }], { total: txt }, { lang: "he" });
    element.dir = "rtl";
    return readFromLeft(element).trim();
  };
  expect([show(true), show(false)]).toEqual([seen, plain]);
});
