/*
 * Supplies presentation defaults: graph palettes, series labels, screen ratios and the heights of
 * collapsed blocks. `Options` puts these exports on the prototype that `Skin` extends, so a
 * subclass can override each one.
 */
import { flowColors, html, markup, screenRatios } from "#core";

/** What only hosts read or override in a skin. */

const graphPalette = ["#5D68C2", "#3B49B6", "#1729AF", "#111F88", "#08176C"];
/**
 * Returns a new array each time, so a caller that changes its palette leaves the others intact.
 */
export const getGraphPalette = () => [...graphPalette];
export const getColumnGraphPalette = getGraphPalette;
export const getBarGraphPalette = getGraphPalette;
/** Labels series by their position. The series is `this`. */
export const getBarChartMultiSeriesLabels = (labels?: readonly string[]) =>
  function (this: { index: number; name: string }) {
    return labels?.length
      ? String(html`<span class="${this.name}">${markup(labels[this.index])}</span>`)
      : "";
  };
export const getMultiVerticalPalette = () => [flowColors.in, flowColors.out];
export const getMultiVerticalLabelsPalette = getMultiVerticalPalette;
export const getBarBenchmarkConfig = () => ({});
export const consts = screenRatios;

const collapsedHeights = new Map([
  ["account-selector", 120],
  ["pure-bar-chart", 40],
]);
/**
 * "pure-bar-chart" gives 40, while an unlisted type such as "pie-chart" gives 70.
 */
export const getCollapseBlockHeight = (blockType: string) => collapsedHeights.get(blockType) ?? 70;
