/*
 * Checks blocks that show values in boxes and bars: what is read out, whether long amounts fit,
 * what a button in a box sends to the host, and how wide the bars are. Blocks are drawn directly
 * with a list of texts, and the layout tests first set the screen and text size, because the
 * result is measured in real pixels. One test stops a PDF export halfway to measure the story as
 * it would be printed.
 */
import { expect, test } from "vitest";
import type { BlockDefinition } from "#processing";
import { blockClasses, blockFactory } from "#story";
import { printElement } from "../../../src/print/print";
import { useScreen } from "../use-screen";
import { recordCalls } from "./record-calls";
import { showBlocks } from "./show-blocks";

test("if one box has an icon, all get one, and each is read as one text", () => {
  const boxes = [
    { label: "in", value: "utils.formatAmount(12.5, '$', '###.00')", image: "icon" },
    { label: "out", label2: "nothing" },
  ];
  // The picture's name comes from the text in lower case: "Income" gives income.svg. The second
  // box has no picture, so its file name is empty, but it still gets an element.
  const element = showBlocks([{ type: "textboxes", boxes }], {
    in: "In",
    icon: "Income",
    out: "Out",
    nothing: "Nothing",
  });
  const shown = [...element.querySelectorAll(".quorv-textbox-bx1")];
  expect(shown.map((box) => box.getAttribute("aria-label"))).toEqual([
    "12.50 dollars, In, ",
    "Nothing, Out, ",
  ]);
  expect([...element.querySelectorAll("img")].map((icon) => icon.src.split("/").pop())).toEqual([
    "income.svg",
    ".svg",
  ]);
  expect(element.querySelectorAll(".quorv-textbox-bx1-separator")).toHaveLength(1);
});

const saved = { label: "name", label2: "amount" };
const single = { type: "textboxes", boxes: [saved] };
const pair = { type: "textboxes", boxes: [saved, saved] };
/**
 * Puts blocks side by side, so each of them gets a share of the screen's width.
 */
const row = (...blocks: BlockDefinition[]) => ({ type: "layout", layout: "horizontal", blocks });

/** The space between the first value of a story and the nearer edge of its block. */
function findSpace(story: Element) {
  const value = story.querySelector(".quorv-value") as Element;
  // A range measures the text itself, which can be wider than the element around it. With a block
  // from 0 to 120 and text from 10 to 125, the result is the smaller of 10 and -5, so a negative
  // number means that text sticks out.
  const text = document.createRange();
  text.selectNodeContents(value);
  const { left, right } = text.getBoundingClientRect();
  const shown = value.closest(".pstory-block-content")?.getBoundingClientRect() as DOMRect;
  return Math.min(left - shown.left, shown.right - right);
}

test.each([
  ["in large text", 414, 32, "en", single],
  ["beside another block", 414, 16, "en", row(single, single)],
  ["beside another block in large text on a computer", 1280, 32, "en", row(single, single)],
  ["in a third of a row", 375, 16, "en", row(single, single, single)],
  ["in a third of a Hebrew row", 375, 16, "he", row(single, single, single)],
  ["above another amount in half a row", 375, 16, "en", row(pair, pair)],
])("an amount is shown whole %s", async (_where, width, textSize, lang, block) => {
  await useScreen(width, 896, textSize);
  const story = showBlocks([block], { name: "Saved", amount: "$1,234,567.89" }, { lang });
  // The limit of -1 allows for less than a pixel of rounding. Polling gives the text time to be
  // fitted after it is drawn.
  await expect.poll(() => findSpace(story)).toBeGreaterThan(-1);
});

test("a long amount that customers have not scrolled to is printed whole too", async () => {
  await useScreen(375, 896, 16);
  const story = showBlocks([row(single, single, single)], { name: "Saved", amount: "$1,234,567.89" });
  // Keeps the story far below the visible part of the page, so that the amount has not been in
  // view before printing.
  story.style.marginTop = "9999px";
  // NaN is not greater than -1, so the last check also fails if the callback is not called.
  let space = Number.NaN;
  const beforeExportCallback = () => {
    space = findSpace(story);
    // Ends the export once the measuring is done. The printing promise must reject with this
    // error.
    throw new Error("The file itself is not needed");
  };
  const printed = printElement({ parent: story, fileName: "story", format: ".pdf", beforeExportCallback });
  await expect(printed).rejects.toThrow("not needed");
  expect(space).toBeGreaterThan(-1);
});

test("the button of a box starts an action of the story, once for a double tap", () => {
  const { host, reports } = recordCalls();
  // Registers the block under a class of its own, which the block below names, so that the version
  // with buttons is used.
  blockFactory.registerBlock("textboxes", { blockClass: blockClasses.TextBoxes, class: "with-buttons" });
  const boxes = [{ label: "left", label2: "left", action: "openBudget", buttonLabel: "change" }];
  const block = { type: "textboxes", class: "with-buttons", boxes };
  const actions = [
    { actionId: "openBudget", actionType: "externalNavigation", payload: { navigateTarget: "b" } },
  ];
  const element = showBlocks(
    [block],
    { left: "$5", change: "Change <b>it</b>" },
    {
      flowDef: { dialogs: [{ id: "start", blocks: [block] }], actions },
    },
  );
  // The tap lands on the bold text inside the button, not on the button itself. Two clicks in a
  // row must give one event for the host and one report.
  for (let tap = 0; tap < 2; tap++) element.querySelector<HTMLElement>(".pstory-button b")?.click();
  const data = { navigateTarget: "b", actionType: "externalNavigation" };
  expect(host).toEqual([["widgetEvent", { requestString: "navigateToPage", data }]]);
  expect(reports).toEqual([["actionEvent", "openBudget"]]);
});

// A bar is as wide as its share of the largest value: 100 of 200 gives 50%. Zero still gets 1%,
// even if it is the largest, and a small value above zero gets at least 2%, so 0.4 of 100 becomes
// 2% while 3 of 100 stays 3%.
test.each([
  [
    [200, 100],
    ["100%", "50%"],
  ],
  [
    [0, 10],
    ["1%", "100%"],
  ],
  [
    [100, 3, 0.4],
    ["100%", "3%", "2%"],
  ],
  [[0], ["1%"]],
])("bars for %j are %j wide", (values, widths) => {
  const series = values.map((value, i) => ({
    id: `series${i + 1}`,
    label1: "name",
    label2: "name",
    value: `${value}`,
  }));
  const element = showBlocks([{ type: "compare-block", series }], { name: "x" });
  const bars = [...element.querySelectorAll<HTMLElement>(".quorv-compare-bar-wrapper")];
  // The longest bar gets its full width from a class and not from its inline style, so it is
  // translated to 100% here.
  const width = ({ style, classList }: HTMLElement) =>
    classList.contains("quorv-compare-bar-max-width") ? "100%" : style.width;
  expect(bars.map(width)).toEqual(widths);
});
