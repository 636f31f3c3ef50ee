import type { ColumnSizes } from "#story";

/** What charts of columns and pins ask, if they have no sizes of their own. Every answer is a new object. */

const common = { minBarHeight: 0.0125, defaultBarHeight: 568, amountAnimationDuration: 1500 };

const columnSizes = {
  vertical: { ...common, height: 0.0792 },
  multiVertical: { ...common, height: 0.0968, heightWithStaticToolTip: 0.075 },
};

/** Nothing for kinds of chart that a host's script may ask for. */
export const getBarChartNewOptions = (chartType: keyof typeof columnSizes): ColumnSizes =>
  columnSizes[chartType] && { ...columnSizes[chartType] };

/** The longest pin, in per cent of its row */
export const getHorizontalPinGraphChartOptions = () => ({ maxWidthBarPercent: 100 });
