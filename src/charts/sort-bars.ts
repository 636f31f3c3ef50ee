import { monthName, storySettings } from "#core";

/** The series and the month of a bar. */
interface SortableBar {
  /** The name of its series. */
  mode?: unknown;
  /** The value of its month. */
  category?: unknown;
}

/** Servers write names in any case, with or without a full stop or apostrophe, and sometimes as a list of one. */
const readName = (name: unknown) =>
  String(name)
    .toLowerCase()
    .replace(/[\s.'׳]/g, "");

const unique = <T>(items: readonly T[]) => [...new Set(items)];

/** The position of the only name that begins with a month: "Apr 26" for 4 or "2026-04-30". */
function findName(month: unknown, names: readonly string[]) {
  const { lang } = storySettings.configMap;
  const text = String(month ?? "");
  const written = [text, monthName(text, lang, true), monthName(text, lang)].map(readName);
  const found = [...names.keys()].filter((i) =>
    written.some((start) => start && names[i]?.startsWith(start)),
  );
  return found.length === 1 ? found[0] : undefined;
}

/**
 * Returns a function that finds the month of a bar. If the names of months don't match the values, they are matched by
 * their order.
 */
function monthFinder(bars: readonly SortableBar[], monthNames: readonly unknown[], isByMonth: boolean) {
  const months = unique(bars.map(({ category }) => category));
  const names = monthNames.map(readName);
  const found = months.map((month) => findName(month, names));
  const isNamed = !found.includes(undefined);
  const isComplete = months.length === names.length && !isByMonth;
  return ({ category }: SortableBar) => {
    const position = months.indexOf(category);
    if (isNamed) return found[position];
    return isComplete ? position : undefined;
  };
}

/** Does a list contain the bars of one series, and not those of one month? */
const isOneSeries = ([first, ...more]: readonly SortableBar[]) =>
  first?.mode !== undefined &&
  more.length > 0 &&
  more.every(({ mode }) => readName(mode) === readName(first.mode));

/**
 * Sorts bars by month, and in each month by series. A series without a bar in a month has `undefined` there. Servers
 * list the bars month by month or series by series.
 */
export function sortBars<Bar extends SortableBar>(
  series: readonly unknown[],
  seriesLabels: readonly unknown[],
  monthNames: readonly unknown[],
): (Bar | undefined)[][] {
  const given = series.map((entry) => [entry].flat(2) as Bar[]);
  const hasSeries = seriesLabels.some(Boolean);
  const lists = hasSeries ? given : [given.flat()];
  const isByMonth = lists.length === monthNames.length && !lists.some(isOneSeries);
  const fullestFirst = [...lists.entries()].sort(([, one], [, other]) => other.length - one.length);

  const findMonth = monthFinder(
    fullestFirst.flatMap(([, list]) => list),
    monthNames,
    isByMonth,
  );
  const bars = (isByMonth ? fullestFirst : [...lists.entries()]).flatMap(([i, list]) =>
    list.map((bar, position) => ({
      bar,
      name: hasSeries ? readName(bar.mode ?? (isByMonth ? position : i)) : "",
      month: findMonth(bar) ?? (isByMonth ? i : undefined),
    })),
  );

  // A bar belongs to the series with its name. If no series has that name, names and series are matched by their order.
  const names = unique(bars.map(({ name }) => name));
  const labels = hasSeries ? seriesLabels.flat().map(readName) : [""];
  const others = names.filter((name) => !labels.includes(name));
  const bySeries = labels.map((label) => {
    const shown = names.includes(label) ? label : others.shift();
    return bars.filter(({ name }) => name === shown);
  });
  return monthNames.map((_, i) =>
    bySeries.map((ofSeries) => ofSeries.find(({ month }, position) => (month ?? position) === i)?.bar),
  );
}
