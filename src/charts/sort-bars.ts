/** What says where a bar belongs. */
interface SortableBar {
  /** The name of its series. */
  mode?: unknown;
  /** The value of its month. */
  category?: unknown;
}

/** Servers write these names in any case, and sometimes as a list of one. */
const readName = (name: unknown) => String(name).toLowerCase();

const unique = <T>(items: readonly T[]) => [...new Set(items)];

/**
 * Sorts bars by month, and in each month by series. A series without a bar in a month leaves a gap there. Servers list the
 * bars month by month or series by series. A bar belongs to the series with its name. If no series has that name, names
 * and series are matched by their order.
 */
export function sortBars<Bar extends SortableBar>(
  series: readonly unknown[],
  seriesLabels: readonly unknown[],
  monthCount: number,
): (Bar | undefined)[][] {
  const lists = series.map((entry) => [entry].flat(2) as Bar[]);
  const months = Array.from({ length: monthCount }, (_, i) => i);
  if (!seriesLabels.some(Boolean)) return months.map((i) => [lists.flat()[i]]);

  const isOneSeries = ([first, ...more]: readonly Bar[]) =>
    first?.mode !== undefined &&
    more.length > 0 &&
    more.every(({ mode }) => readName(mode) === readName(first.mode));
  const isByMonth = lists.length === monthCount && !lists.some(isOneSeries);
  const named = lists.map((list, i) =>
    list.map((bar, position) => ({ bar, name: readName(bar.mode ?? (isByMonth ? position : i)) })),
  );
  const fullestFirst = [...named].sort((one, other) => other.length - one.length);
  const names = unique((isByMonth ? fullestFirst : named).flat().map(({ name }) => name));
  const labels = seriesLabels.flat().map(readName);
  const others = names.filter((name) => !labels.includes(name));
  const shownNames = labels.map((label) => (names.includes(label) ? label : others.shift()));
  if (isByMonth) {
    return named.map((month) => shownNames.map((shown) => month.find(({ name }) => name === shown)?.bar));
  }

  const categories = unique(fullestFirst.flat().map(({ bar }) => bar.category));
  const isDated = categories.length === monthCount && monthCount > 1;
  const bySeries = shownNames.map((shown) => named.flat().filter(({ name }) => name === shown));
  return months.map((month) =>
    bySeries.map((bars) => {
      const found = isDated ? bars.find(({ bar }) => bar.category === categories[month]) : bars[month];
      return found?.bar;
    }),
  );
}
