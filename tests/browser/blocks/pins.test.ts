/*
 * Shows lists of amounts as pins and checks their texts, bar sizes, reading order and keyboard
 * path. Stories are opened with a small table of months and amounts, and the results are read from
 * the rendered rows. The direction of the pins is a setting of the project that outlives a story,
 * so tests that change it must put it back.
 */
import { expect, test } from "vitest";
import { settings } from "#core";
import type { BlockDefinition } from "#processing";
import type { StoryConfig } from "#story";
import { find, findAll, nextFrames, read } from "../read-page";
import { showBlocks } from "./show-blocks";

const bills: BlockDefinition = {
  type: "pin-graph",
  id: "bills",
  src: "bills",
  x: "month",
  y: "amount",
  label: "amount",
};
const table = (...rows: unknown[][]) => ({ type: "PTable", cols: ["month", "amount"], rows });
const texts = { amount: "{{Amount amount format='@###.00'}}" };

const show = (rows: unknown[][], block: object = {}, config: Partial<StoryConfig> = {}) =>
  showBlocks([{ ...bills, ...block }], texts, { data: { bills: table(...rows) }, ...config });

const rows = [
  ["May", 100],
  ["March", -200],
  ["January", 50],
];

test("each amount has its date, and a bar as long as its share of the largest", () => {
  show(rows, { mode: "'OUT'" });
  expect(findAll(".quorv-info-row").map((row) => read(row))).toEqual([
    "May$100.00",
    "March-$200.00",
    "January$50.00",
  ]);
  // Widths are shares of the largest amount without its sign: 100 / 200 is 50%, 200 / 200 is 100%
  // and 50 / 200 is 25%.
  expect(findAll(".quorv-pinGraph-bar").map(({ style }) => style.width)).toEqual(["50%", "100%", "25%"]);
  expect(findAll(".pstory-pinGraph-chart.quorv-negative")).toHaveLength(1);
});

test("a screen reader reads where the list begins and ends", () => {
  show(rows);
  expect(findAll(".quorv-info-row").map(({ ariaLabel }) => ariaLabel)).toEqual([
    "Table start. May, 100.00 dollars",
    "March, minus 200.00 dollars",
    "January, 50.00 dollars. Table end.",
  ]);
});

test("the left arrow key leads from row to row back to the content, and then to the block above", () => {
  showBlocks(
    [{ type: "txt", txt: "above" }, bills],
    { ...texts, above: "Above" },
    { data: { bills: table(...rows) } },
  );
  // Index 1 is the content of the pins, as the text block comes first.
  findAll(".pstory-block-content")[1]?.focus();
  const road = ["Right", "Right", "Left", "Left", "Left"].map((side) => {
    document.activeElement?.dispatchEvent(new KeyboardEvent("keyup", { key: `Arrow${side}`, bubbles: true }));
    return read(document.activeElement as Element);
  });
  // With the focus on the content, the texts of its rows are read together, which tells it from a
  // single row.
  const all = "May$100.00 March-$200.00 January$50.00";
  expect(road).toEqual(["May$100.00", "March-$200.00", "May$100.00", all, "Above"]);
});

test("bars grow once they are in view", async () => {
  show(rows);
  await expect.poll(() => find(".quorv-pinGraph-container").className).toContain("quorv-do-bar-animation");
});

test("the amounts of a long list appear also in a story that is lower than the window", async () => {
  show(Array.from({ length: 20 }, (_, i) => [`Day ${i}`, i]));
  // The 20 rows are then longer than the story, so amounts that wait until they are in view depend
  // on the frame and not just on the window.
  Object.assign(find(".pstory-frame").style, { height: "200px", minHeight: "0" });
  const amount = find(".quorv-pinGraph-amount");
  await expect.poll(() => getComputedStyle(amount).opacity, { timeout: 4000 }).toBe("1");
});

test("without amounts nothing is shown", () => {
  expect(read(show([]))).toBe("");
});

test("if the project makes pins vertical, the newest amount is above all of them", () => {
  settings.setConfig({ pinChartConfigs: { isHorizontal: false } });
  show(rows);
  // The setting is needed just while the story is drawn, and is removed before an assertion can
  // fail.
  settings.setConfig({ pinChartConfigs: undefined });
  expect(findAll(".quorv-pinGraph-amount").map((amount) => read(amount))).toEqual(["$100.00"]);
  const [first = 0, second = 0] = findAll(".quorv-pinGraph-bar").map(({ offsetHeight }) => offsetHeight);
  // A precision of -1 allows a difference of less than 5 px. The second amount, -200, is twice the
  // first.
  expect(second).toBeCloseTo(2 * first, -1);
  const heads = findAll(".quorv-pinGraph-bar-dot").map(
    ({ offsetWidth, offsetHeight }) => offsetHeight / offsetWidth,
  );
  // A ratio of 1 means that the heads are as high as they are wide, and not squeezed by the length
  // of their bars.
  expect(heads).toEqual([1, 1, 1]);
});

test("a vertical pin without a month has no name", async () => {
  settings.setConfig({ pinChartConfigs: { isHorizontal: false } });
  show([
    ["May", 100],
    [null, 50],
  ]);
  settings.setConfig({ pinChartConfigs: undefined });
  await nextFrames();
  // A null month must give an empty name and not the word null.
  expect(findAll(".quorv-date-txt").map((name) => read(name))).toEqual(["May", ""]);
});
