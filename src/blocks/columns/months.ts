import { type BarGroup, groupBars, isChartMirrored } from "#charts";
import { browserDetector, isOnPhone, readOwn, spokenAmountOf, spokenMonth, texts } from "#core";
import type { BarLayout, ColumnChartLayout } from "./processor";

/** One month or other label on the axis, as it is shown and read aloud. */
export interface Month extends BarGroup<BarLayout> {
  /** The value that the story continues with when the month is chosen; absent if the story does not ask for a month. */
  category?: unknown;
  name: string;
  spoken: string;
}

export const hasSeries = ({ seriesLabels: [first] }: ColumnChartLayout) => Boolean(first);

/** The names of the series: those of the story, else the given names of money in and out. */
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

/** From left to right in every language: in languages written from right to left the newest month comes first. */
export const inDrawingOrder = <T>(items: readonly T[]) =>
  isChartMirrored() ? [...items].reverse() : [...items];

/** A month as templates and versions of hosts get it: a bar, or a list with a bar for each series, with its names. */
export type ShownEntry = (BarLayout | BarLayout[]) & {
  category?: unknown;
  selected?: boolean;
  displayLabel?: string;
  accLabel?: string;
};

/** The series in drawing order. Only hosts read them: our own charts are drawn from their months. */
export function arrangeSeries(layout: ColumnChartLayout) {
  const isSeries = hasSeries(layout);
  const groups = groupBars(layout.series);
  const describe = spokenMonths(isSeries ? describeSeries : describeSingleAmount, groups.length);
  const entries = groups.map((group, i): ShownEntry => {
    const { isChosen: selected } = group;
    const displayLabel = String(layout.categories[i] ?? "");
    const bars = group.bars.map((bar) => ({ ...bar, selected }));
    return Object.assign(isSeries ? bars : { ...bars[0], value: bars[0]?.value ?? null }, {
      category: bars[0]?.category,
      selected,
      displayLabel,
      accLabel: describe(group, displayLabel, i),
    });
  });
  return inDrawingOrder(entries);
}

/** The months of a chart, from its arranged series. */
export const monthsOf = (series: readonly ShownEntry[]) =>
  groupBars(series).map((group, i): Month => {
    const { category = group.bars[0]?.category, displayLabel = "", accLabel = "" } = series[i] ?? {};
    return { ...group, category, name: displayLabel, spoken: accLabel };
  });

/** The names of the series, numbered from 1, and the series themselves in lower case. */
export function seriesTexts(layout: ColumnChartLayout) {
  const flows = { in: texts.getText("lblInFlows"), out: texts.getText("lblOutFlows") };
  const names = seriesNames(layout, flows);
  const entries = layout.seriesLabels.flatMap((series, i) => [
    [`text${i + 1}`, names[i]],
    [`text${i + 1}Mode`, String(series ?? "").toLowerCase()],
  ]);
  return Object.fromEntries(entries) as Record<string, string | undefined>;
}

type DescribeAmounts = (group: BarGroup<BarLayout>) => string;

/** How each month is read: its full name, its position and its amounts. */
function spokenMonths(describeAmounts: DescribeAmounts, count: number) {
  const [tab, of] = [texts.getText("lblTab"), texts.getText("lblOf")];
  // The screen reader of Android itself explains how to choose.
  const isHinted = !isOnPhone() || browserDetector.browser !== "Chrome";
  const hint = isHinted ? `, ${texts.getText("accessibilityNextMonthDoubleClick")}` : "";
  return (group: BarGroup<BarLayout>, name: string, i: number) =>
    `${spokenMonth(name)}, ${tab}, ${i + 1} ${of} ${count}, ${describeAmounts(group)}${hint}`;
}

const describeSeries: DescribeAmounts = ({ bars }) => {
  const flows = { in: texts.getText("lblIn"), out: texts.getText("lblOut") };
  const nameOf = (mode: unknown) => readOwn(flows, String(mode).toLowerCase()) ?? mode;
  return bars.map(({ mode, label }) => `${nameOf(mode)}: ${spokenAmountOf(label)}`).join(", ");
};

/** A second comma makes the pause before the amount longer. */
const describeSingleAmount: DescribeAmounts = ({ bars: [bar] }) => {
  const amount = spokenAmountOf(bar?.label);
  return amount && `, ${amount}`;
};
