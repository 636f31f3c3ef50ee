import { flowColors, screenRatios } from "#core";

/** What only hosts read or override in a skin. */

const graphPalette = ["#5D68C2", "#3B49B6", "#1729AF", "#111F88", "#08176C"];
export const getGraphPalette = () => [...graphPalette];
export const getColumnGraphPalette = getGraphPalette;
export const getBarGraphPalette = getGraphPalette;
export const getMultiVerticalPalette = () => [flowColors.in, flowColors.out];
export const getMultiVerticalLabelsPalette = getMultiVerticalPalette;
export const getBarBenchmarkConfig = () => ({});
export const consts = screenRatios;

const collapsedHeights = new Map([
  ["account-selector", 120],
  ["pure-bar-chart", 40],
]);
export const getCollapseBlockHeight = (blockType: string) => collapsedHeights.get(blockType) ?? 70;
