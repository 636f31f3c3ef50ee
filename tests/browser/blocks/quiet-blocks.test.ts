/*
 * Checks what a story puts on the page for its plain blocks, from date boxes and pictures to
 * columns and links. The tests hand block definitions and a map of texts to show, or to openStory
 * where they need more than one dialog, and then read the resulting elements. Blocks refer to
 * texts by key, so the "day" of a date box is looked up in that map. The layout tests compare real
 * pixel sizes and so need a browser that lays out the page.
 */
import { expect, onTestFinished, test, vi } from "vitest";
import { settings } from "#core";
import type { BlockDefinition } from "#processing";
import { blockClasses, blockFactory, type StoryConfig } from "#story";
import { openStory } from "../open-story";
import { hear } from "./hear";

/** Shows one dialog with these blocks. */
const show = (blocks: BlockDefinition[], texts: Record<string, string>, config?: Partial<StoryConfig>) =>
  openStory([{ id: "start", blocks }], texts, config).place;

// The date is taken from the text as written and not moved to the time zone of the browser: 23:30
// UTC on March 1 stays day 1, even where it is already March 2. Spaces around it do no harm. A
// text that is no date leaves both elements in place but empty, since a missing element would give
// undefined here.
test.each([
  ["2021-03-15", "en", "March", "15"],
  [" 2021-03-01T23:30:00.000Z ", "en", "March", "1"],
  ["2021-03-15", "he", "מרץ", "15"],
  ["soon", "en", "", ""],
])("a date box shows %s in %s as the day that is written", (date, lang, month, day) => {
  const place = show([{ type: "date-box", date: "day" }], { day: date }, { lang });
  expect(place.querySelector(".pstory-block-date-month")?.textContent).toBe(month);
  expect(place.querySelector(".pstory-block-date-day")?.textContent).toBe(day);
});

test.each([
  ["MM/DD/YY", "03/05/2021"],
  ["DD/MM/YY", "05/03/2021"],
])(
  "a Hebrew screen reader hears dates written as %s in words, the eye sees the note as it is",
  (format, date) => {
    const dateFormat = settings.getConfig("dateFormat");
    // The settings outlive this test, so the old format is put back even if an expectation below
    // fails.
    onTestFinished(() => settings.setConfig({ dateFormat }));
    settings.setConfig({ dateFormat: format });
    const place = show(
      [{ type: "txt", txt: "paid", class: "note" }],
      { paid: `Paid on ${date}, <b>at last</b>` },
      { lang: "he" },
    );
    const note = place.querySelector(".pstory-block-note-icon + .pstory-block-note-txt");
    expect(note?.querySelector("b")?.textContent).toBe("at last");
    // The date is there twice, as digits hidden from screen readers and as words for them. Both
    // rows mean March 5, so mixing up day and month would say May 3.
    expect(note?.querySelector("[aria-hidden]")?.textContent).toBe(date);
    expect(note?.querySelector(".quorv-accessibility-read")?.textContent).toBe("חמישי למרץ 2021");
  },
);

// A plain name is put in lower case and gets the usual folder and file type, whatever ending it
// had. The block can name another folder and type. A full address keeps its capitals and its
// query.
test.each([
  ["Savings.PNG", {}, "/story_images/savings.svg"],
  ["banner", { directory: "offers", fileType: "png" }, "/offers/banner.png"],
  ["https://pictures.example/Sea.jpg?size=2", {}, "https://pictures.example/Sea.jpg?size=2"],
])("the picture %s loads from its folder, or from the address that it is", (url, rest, source) => {
  const image = show([{ type: "image", url: "picture", ...rest }], { picture: url }).querySelector("img");
  // Dots and question marks are escaped to match literally. The pattern is tied only to the end,
  // so the base path before the folder does not matter.
  expect(image?.getAttribute("src")).toMatch(new RegExp(`${source.replaceAll(/[.?]/g, "\\$&")}$`));
});

test("a picture that can't be loaded makes way for the usual one, at last for the one that is always there", () => {
  const image = show([{ type: "image", url: "picture" }], { picture: "sea.jpg" }).querySelector("img");
  // Each round fakes a failed load and reads the source that follows. The usual picture stays for
  // three failures, the fourth brings the last one, and the fifth changes nothing.
  const sources = Array.from({ length: 5 }, () => {
    image?.dispatchEvent(new Event("error"));
    return image?.getAttribute("src")?.replace(/.*assets\//, "");
  });
  const usual = "story_images/image-default.svg";
  const last = "category_icons/category-default.svg";
  expect(sources).toEqual([usual, usual, usual, last, last]);
});

test("one box with an icon gives all of them one, and each is read as one text", () => {
  const boxes = [
    { label: "in", value: "utils.formatAmount(12.5, '$', '###.00')", image: "icon" },
    { label: "out", label2: "nothing" },
  ];
  const place = show([{ type: "textboxes", boxes }], {
    in: "In",
    icon: "Income",
    out: "Out",
    nothing: "Nothing",
  });
  const shown = [...place.querySelectorAll(".quorv-textbox-bx1")];
  // The value, or else the second label, is read before the label, though it is defined after it.
  expect(shown.map((box) => box.getAttribute("aria-label"))).toEqual([
    "12.50 dollars, In, ",
    "Nothing, Out, ",
  ]);
  expect([...place.querySelectorAll("img")].map((icon) => icon.src.split("/").pop())).toEqual([
    "income.svg",
    ".svg",
  ]);
  expect(place.querySelectorAll(".quorv-textbox-bx1-separator")).toHaveLength(1);
});

test("the button of a box starts an action of the story", () => {
  const { host, reports } = hear();
  blockFactory.registerBlock("textboxes", { blockClass: blockClasses.TextBoxes, class: "with-buttons" });
  const boxes = [{ label: "left", label2: "left", action: "openBudget", buttonLabel: "change" }];
  const block = { type: "textboxes", class: "with-buttons", boxes };
  // The box names its action by actionId, and flowDef brings the description that belongs to this
  // id.
  const actions = [
    { actionId: "openBudget", actionType: "externalNavigation", payload: { navigateTarget: "b" } },
  ];
  const place = show(
    [block],
    { left: "$5", change: "Change <b>it</b>" },
    {
      flowDef: { dialogs: [{ id: "start", blocks: [block] }], actions },
    },
  );
  // The click lands on the bold part inside the button, which must work like a click on the button
  // itself.
  place.querySelector<HTMLElement>(".pstory-button b")?.click();
  const data = { navigateTarget: "b", actionType: "externalNavigation" };
  expect(host).toEqual([["widgetEvent", { requestString: "navigateToPage", data }]]);
  expect(reports).toEqual([["actionEvent", "openBudget"]]);
});

// The largest value fills the width, even if it is 0. A 0 beside a larger value still gets 1%, and
// widths are not plain shares: 100 next to 200 gets 47%.
test.each([
  [
    [200, 100],
    ["100%", "47%"],
  ],
  [
    [0, 10],
    ["1%", "100%"],
  ],
  [
    [100, 3, 5.4],
    ["100%", "8%", "5%"],
  ],
  [[0], ["100%"]],
])("bars for %j are %j wide", (values, widths) => {
  const series = values.map((value, i) => ({
    id: `series${i + 1}`,
    label1: "name",
    label2: "name",
    value: `${value}`,
  }));
  const place = show([{ type: "compare-block", series }], { name: "x" });
  const bars = [...place.querySelectorAll<HTMLElement>(".quorv-compare-bar-wrapper")];
  // A full bar may have its width from a class instead of its style, so both forms are turned into
  // one.
  const width = ({ style, classList }: HTMLElement) =>
    classList.contains("quorv-compare-bar-max-width") ? "100%" : style.width;
  expect(bars.map(width)).toEqual(widths);
});

test("columns share the width in twelfths, blocks side by side in equal parts, also when the phone is turned", async () => {
  const text = { type: "txt", txt: "x" };
  const columns = [4, 8].map((width) => ({ width, blocks: [text] }));
  const arranged = [
    { type: "h-box", columns },
    { type: "layout", layout: "horizontal", blocks: [text, text, text] },
  ];
  const { place } = openStory(
    [
      { id: "arranged", blocks: arranged, next: { target: "horizontal" } },
      { id: "horizontal", class: "quorv-horizontal", blocks: [text, text] },
    ],
    { x: "x" },
  );
  const widths = (selector: string) =>
    [...place.querySelectorAll<HTMLElement>(selector)].map(({ offsetWidth }) => offsetWidth);
  // Both widths leave whole pixels, which matters because offsetWidth is rounded. At 332, 300
  // remain inside: columns of 100 and 200, three blocks of 97, and two blocks of 144.
  for (const width of [332, 632]) {
    place.style.width = `${width}px`;
    await vi.waitFor(() =>
      expect(widths(".pstory-hbox-column-frame")).toEqual([(width - 32) / 3, ((width - 32) * 2) / 3]),
    );
    expect(widths(".quorv-horizontal-block")).toEqual(Array(3).fill((width - 32) / 3 - 3));
    expect(widths(".quorv-horizontal .pstory-block-frame")).toEqual(Array(2).fill((width - 32 - 12) / 2));
  }
});

test("the links of a dialog are as wide as the longest text among them", () => {
  const link = (id: string) => ({
    type: "buttons",
    buttonType: "navigateTo",
    id,
    options: [{ id, txt: id }],
  });
  const place = show([link("short"), link("long")], { short: "Go", long: "See all of the payments" });
  const [short, long] = [...place.querySelectorAll<HTMLElement>(".pstory-link-navigateTo")];
  const text = document.createRange();
  if (long) text.selectNodeContents(long);
  // A single rectangle proves that the long text is not wrapped, so its measured width is the one
  // that the short link has to take over.
  expect(text.getClientRects()).toHaveLength(1);
  expect(short?.style.width).toBe(`${Math.ceil(text.getBoundingClientRect().width)}px`);
});
