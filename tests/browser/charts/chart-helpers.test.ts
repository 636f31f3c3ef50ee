/*
 * Draws small charts into the page through the helpers in `svgChartHelpers` and reads back the
 * resulting SVG. The horizontal tests take the same path: a block with series and options goes
 * through the prepare call, then the render call, on one helper. A host can adjust the result by
 * overriding configuration in a subclass or by giving the block a `handleClick`.
 */
import { expect, test, vi } from "vitest";
import { svgChartHelpers } from "#charts";
import { find, findAll } from "../read-page";

const { MultiHorizontalChartHelper, MultiHorizontalChartHelperZEV } = svgChartHelpers;

test("helpers of hosts say how long bars are, and how the same day is marked", () => {
  class BankHelper extends MultiHorizontalChartHelperZEV {
    override localConfigs = { barFillPercent: 0.5 };
    override getBarChartConfigs = () => ({ indicatorType: "stripes" });
  }
  const series = [[{ value: 100, indicator: 50 }]];
  const block = { layoutInstructions: { categories: ["Apr"], seriesLabels: ["Out"], series }, options: {} };
  const helper = new BankHelper();
  helper.prepareMultiHorizontalChart(block, document.body);
  helper.renderMultiHorizontalChart(block, document.body);
  // The bar of value 100 fills half the width because `barFillPercent` is 0.5, giving 50%. Its
  // indicator of 50 is half of that, giving 25%. The plain selector also matches striped
  // rectangles, so it relies on the bar coming first in the document.
  const widths = ["", ".stripes"].map((kind) => find(`rect.quorv-chart-rect${kind}`).getAttribute("width"));
  expect(widths).toEqual(["50%", "25%"]);
});

test("a block of a host gets the bar that was tapped, and the position of its month", () => {
  const series = ["In", "Out"].map((mode) => [3, 4].map((category) => ({ mode, category, value: 100 })));
  const block = {
    layoutInstructions: { categories: ["Mar", "Apr"], seriesLabels: ["In", "Out"], series },
    options: {},
    handleClick: vi.fn(),
  };
  const helper = new MultiHorizontalChartHelper();
  helper.prepareMultiHorizontalChart(block, document.body);
  helper.renderMultiHorizontalChart(block, document.body);
  // The order of the expected calls is the order of the bars in the document: both series of
  // March, then both series of April.
  for (const bar of findAll(".quorv-chart-rect"))
    bar.dispatchEvent(new MouseEvent("click", { bubbles: true }));
  const [income, spending] = series;
  expect(block.handleClick.mock.calls).toEqual([
    [income?.[0], 0],
    [spending?.[0], 0],
    [income?.[1], 1],
    [spending?.[1], 1],
  ]);
});

test("columns have square corners unless the options say otherwise", () => {
  const options = { svgWidth: 280, svgHeight: 71, maxBarHeight: 35, rectangles: { width: 10, space: 34 } };
  const helper = new svgChartHelpers.VerticalChartHelper();
  helper.prepareChart({ categories: ["Apr"], series: [{ value: 100 }] }, options);
  helper.renderChart(document.body);
  expect(find("rect.quorv-bar").getAttribute("rx")).toBe("0");
});
