import { chartHelperFactory, flowColors, type HelperRegistration, screenRatios } from "#core";
import { type BlockRegistration, blockFactory } from "#story";

/** What only hosts read or override in a skin. */

export const registerBlock = (type: string, registration: BlockRegistration) =>
  blockFactory.registerBlock(type, registration);

export const registerChartHelper = (type: string, registration: HelperRegistration) =>
  chartHelperFactory.registerChartHelper(type, registration);

/** Called before and after a dialog is drawn. Hosts may replace them, for example to fade it in. */
export const beforeRender = (_dialog: unknown, draw: () => void) => draw();

export function afterRender(dialog: { el?: HTMLElement; shouldShow(): boolean }, onEnd?: () => void) {
  if (dialog.el && dialog.shouldShow())
    Object.assign(dialog.el.style, { visibility: "visible", opacity: "1" });
  onEnd?.();
}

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
