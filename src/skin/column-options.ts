import { defaultColumnSizes } from "#blocks";
import type { ColumnSizes } from "#story";

/** Options of column and pin charts whose versions set no sizes. Each call returns a new object. */

const common = { ...defaultColumnSizes, minBarHeight: 0.0125 };

const columnSizes = {
  vertical: { ...common, height: 0.0792 },
  multiVertical: { ...common, height: 0.0968, heightWithStaticToolTip: 0.075 },
};

/** Returns undefined for an unknown type of chart, which a host's script may ask for. */
export const getBarChartNewOptions = (chartType: keyof typeof columnSizes): ColumnSizes =>
  columnSizes[chartType] && { ...columnSizes[chartType] };

/** The longest pin, in per cent of its row */
export const getHorizontalPinGraphChartOptions = () => ({ maxWidthBarPercent: 100 });
