import { expect, test, vi } from "vitest";
import { svgChartHelpers } from "#charts";
import { findAll } from "../read-page";

test("a block of a host gets the bar that was tapped, and the position of its month", () => {
  const series = ["In", "Out"].map((mode) => [3, 4].map((category) => ({ mode, category, value: 100 })));
  const block = {
    layoutInstructions: { categories: ["Mar", "Apr"], seriesLabels: ["In", "Out"], series },
    options: {},
    handleClick: vi.fn(),
  };
  const helper = new svgChartHelpers.MultiHorizontalChartHelper();
  helper.prepareMultiHorizontalChart(block, document.body);
  helper.renderMultiHorizontalChart(block, document.body);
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
