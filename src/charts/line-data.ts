import { isPlainMap, spokenAmountOf, spokenMonth } from "#core";

export interface LinePoint {
  category?: unknown;
  value: number | null;
  /** The amount as markup, and the name of its month. */
  label?: string;
  label2?: string;
}

/** What stories and cards define for a line. */
export interface LineData {
  series?: readonly unknown[];
  /** The months of the axis, or only texts where the story lists no months. */
  categories?: readonly unknown[];
  highlightedCategories?: readonly unknown[];
}

/** A line as the customer sees it. */
export interface ArrangedLine {
  points: LinePoint[];
  ticks: { value?: unknown; label?: unknown }[];
  /** The position of the marked point, or -1 if no point has a value. */
  marked: number;
}

/** Stories may give a month as a number in one list and as a text in the other. */
const isSame = (one: unknown, other: unknown) => String(one) === String(other);

/** The point with some of its fields changed. Its texts are read only if they are shown, since each takes time. */
const changePoint = (point: object, changes: Partial<LinePoint>): LinePoint =>
  Object.assign(Object.create(point), changes);

function readPoint(point: unknown) {
  const source = Object(point) as LinePoint;
  const amount = Number(source.value ?? Number.NaN);
  return changePoint(source, { value: Number.isFinite(amount) ? amount : null });
}

export function arrangeLine(data: LineData, highlightBy?: string): ArrangedLine {
  const { series = [], categories = [], highlightedCategories = [] } = data;
  const listed = series.length === 1 && Array.isArray(series[0]) ? series[0] : series;
  let points = listed.map(readPoint);
  let ticks = categories as ArrangedLine["ticks"];
  const shown = points.filter(({ value }) => value !== null);
  const marked = findMarked(shown, ticks, highlightedCategories[0] ?? "", highlightBy) ?? shown.pop();
  const position = marked ? points.indexOf(marked) : -1;
  if (!categories.every(isPlainMap)) {
    // Texts have no date, so points and texts are matched by their order.
    points = points.map((point, i) => changePoint(point, { category: `#${i}` }));
    ticks = categories.map((label, i) => ({ label, value: `#${i}` }));
  }
  return { points, ticks, marked: position };
}

function findMarked(points: LinePoint[], ticks: ArrangedLine["ticks"], month: unknown, highlightBy?: string) {
  if (month !== "") return points.find(({ category }) => isSame(category, month));
  if (highlightBy === "first") return points[0];
  if (highlightBy !== "max" && highlightBy !== "min") return undefined;
  const named = points.filter(({ category }) => ticks.some(({ value }) => isSame(value, category)));
  const extreme = Math[highlightBy](...named.map(({ value }) => value ?? 0));
  return named.find(({ value }) => value === extreme);
}

/** The amount with its currency. A point without a formatted amount has only its number. */
const spokenAmount = ({ label, value }: LinePoint) => spokenAmountOf(label) || value;

/**
 * The line as it is read aloud: the marked month, then the others, latest first. If the story names the marked month,
 * that is also read last.
 */
export function describeLine(data: LineData, dotName: string, highlightBy?: string) {
  const { points, ticks, marked } = arrangeLine(data, highlightBy);
  const markedPoint = points[marked];
  const months = ticks.flatMap(({ value: month, label }) =>
    points
      .filter(({ category, value }) => value !== null && isSame(category, month))
      .map((point) => ({ point, words: [spokenMonth(label), spokenAmount(point)] })),
  );
  const others = months.filter(({ point }) => point !== markedPoint).reverse();
  const first = months
    .filter(({ point }) => point === markedPoint)
    .flatMap(({ words }) => [dotName, ...words]);
  const isNamed = markedPoint && isSame(markedPoint.category, data.highlightedCategories?.[0]);
  const last = isNamed ? [dotName, markedPoint.label2, spokenAmount(markedPoint)] : [];
  return [...first, ...others.flatMap(({ words }) => words), ...last].join(", ");
}
