import { groupBars, type SvgColumnData, seriesOf } from "#charts";
import { displayedText, nthDate, spokenAmountOf, storySettings, texts } from "#core";
import { hasSeries, seriesNames } from "../columns";
import type { BarLayout, ColumnChartLayout } from "../columns/processor";

/** The layout data with each series in a list of its own, as chart helpers need it; a single one is a plain list. */
export type SvgBarsData = SvgColumnData & Pick<ColumnChartLayout, "seriesLabels" | "seriesNamesForDisplay">;

export function sortSeries(layout: ColumnChartLayout): SvgBarsData {
  const months = groupBars<BarLayout>(layout.series).map(({ bars, isChosen }) =>
    bars.map((bar) => ({ ...bar, selected: isChosen })),
  );
  const series = hasSeries(layout)
    ? layout.seriesLabels.map((_, i) => months.flatMap((bars) => bars[i] ?? []))
    : months.flat();
  return { ...layout, series };
}

/** A month as it is read aloud, and the value that the story continues with when it is chosen. */
export interface SvgMonth {
  category?: unknown;
  name: string;
  isChosen: boolean;
  isEmpty: boolean;
  spoken: string;
}

export function readMonths(data: SvgBarsData): SvgMonth[] {
  const names = seriesNames(data, { in: texts.getText("lblIn"), out: texts.getText("lblOut") });
  return data.categories.map((name, i) => {
    const bars = seriesOf(data).flatMap((series) => series[i] ?? []);
    const amounts = bars.map(({ label }, series) => {
      const amount = spokenAmountOf(label) || displayedText(label ?? "");
      return names[series] ? `${names[series]}: ${amount}` : amount;
    });
    return {
      category: bars[0]?.category,
      name: String(name ?? ""),
      isChosen: bars.some(({ selected }) => selected),
      isEmpty: bars.every(({ value }) => !value),
      spoken: [nthDate(String(name ?? ""), storySettings.configMap.lang), ...amounts].join(", "),
    };
  });
}
