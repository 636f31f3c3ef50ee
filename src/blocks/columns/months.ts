import { type BarGroup, groupBars, isChartMirrored } from "#charts";
import { browserDetector, isOnPhone, monthNames, readOwn, spokenAmountOf, storySettings, texts } from "#core";
import type { BarLayout, ColumnChartLayout } from "#processing";

/** One place on the axis, as the customer sees and hears it. */
export interface Month extends BarGroup<BarLayout> {
  /** What the story goes on with when the month is chosen; absent where it does not ask for a month. */
  category?: unknown;
  name: string;
  spoken: string;
}

export const hasSeries = ({ seriesLabels: [first] }: ColumnChartLayout) => Boolean(first);

/** What the series are called: by the story, else those of money in and out by these names. */
export const seriesNames = (
  { seriesLabels, seriesNamesForDisplay }: Pick<ColumnChartLayout, "seriesLabels" | "seriesNamesForDisplay">,
  names: Readonly<Record<string, string>>,
) => seriesNamesForDisplay ?? seriesLabels.map((name) => readOwn(names, String(name).toLowerCase()) ?? "");

/** The last series first */
export function reverseSeries({ series, seriesLabels, seriesNamesForDisplay }: ColumnChartLayout) {
  return {
    series: series.map((entry) => (Array.isArray(entry) ? [...entry].reverse() : entry)),
    seriesLabels: [...seriesLabels].reverse(),
    ...(seriesNamesForDisplay && { seriesNamesForDisplay: [...seriesNamesForDisplay].reverse() }),
  };
}

/** From left to right, whatever the language: where one reads from the right, the newest month comes first. */
export const inDrawingOrder = <T>(items: readonly T[]) =>
  isChartMirrored() ? [...items].reverse() : [...items];

/** The months of a chart in drawing order. */
export function arrangeMonths(layout: ColumnChartLayout) {
  const speakAmounts = hasSeries(layout) ? speakSeries : speakAlone;
  const hint = speakHint();
  const groups = groupBars(layout.series);
  const months = groups.map((group, i): Month => {
    const name = String(layout.categories[i] ?? "");
    const position = `${texts.getText("lblTab")}, ${i + 1} ${texts.getText("lblOf")} ${groups.length}`;
    const spoken = [fullName(name), position, speakAmounts(group), ...hint].join(", ");
    return { ...group, category: group.bars[0]?.category, name, spoken };
  });
  return inDrawingOrder(months);
}

const speakSeries = ({ bars }: BarGroup<BarLayout>) =>
  bars.map(({ mode, label }) => `${mode}: ${spokenAmountOf(label)}`).join(", ");

/** A second comma makes the pause before the amount longer. */
function speakAlone({ bars: [bar] }: BarGroup<BarLayout>) {
  const amount = spokenAmountOf(bar?.label);
  return amount && `, ${amount}`;
}

/** "Jan" is "January". */
function fullName(name: string) {
  const { lang } = storySettings.configMap;
  const position = monthNames[`${lang}-short`]?.indexOf(name) ?? -1;
  return monthNames[lang]?.[position] ?? name;
}

/** The screen reader of Android says by itself how to choose. */
const speakHint = () =>
  isOnPhone() && browserDetector.browser === "Chrome"
    ? []
    : [texts.getText("accessibilityNextMonthDoubleClick")];
