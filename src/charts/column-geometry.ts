export interface ColumnValue {
  /** Null if the data has no number. */
  value: number | null;
  /** A second amount, marked in the column: what the month had reached by the same day. */
  indicator?: number;
}

/** In px */
export interface ColumnHeights {
  /** The height of the highest column above the line and the lowest below it, together. */
  total: number;
  /** Added to the height of every column, so that small amounts can be seen and tapped too. */
  min: number;
  /** Also added below the line. In stories, where it is small, it is subtracted there. */
  isAddedBelow?: boolean;
}

/** In px; `top` counts from the upper edge of the chart. */
export interface Column {
  height: number;
  top: number;
  isNegative: boolean;
  indicator?: {
    height: number;
    isFull: boolean;
    /** It is at one of the two ends of its column, not inside it. */
    isAtEnd: boolean;
  };
}

/**
 * Lays out columns on one common line; negative ones go down from it. `points` are amounts of a line across the columns;
 * they share the scale of the columns and come back as distances from the upper edge.
 */
export function layOutColumns(
  values: readonly ColumnValue[],
  { total, min, isAddedBelow }: ColumnHeights,
  points: readonly number[] = [],
) {
  const amounts = [...values.map(({ value }) => value ?? 0), ...points];
  const [lowest, highest] = [Math.min(...amounts), Math.max(...amounts)];
  const scale = total / (Math.max(0, highest) - Math.min(0, lowest) || 1);
  const heightOf = (amount: number) =>
    Math.max(min, Math.abs(scale * amount + (isAddedBelow && amount < 0 ? -min : min)));
  const line = highest < 0 ? 0 : heightOf(highest);

  const columns = values.map(({ value, indicator }): Column => {
    const amount = value ?? 0;
    const isNegative = amount < 0;
    const height = heightOf(amount);
    const column = { height, top: isNegative ? line : line - height, isNegative };
    if (indicator === undefined) return column;
    const isFull = Math.abs(indicator) >= Math.abs(amount);
    const marked = isFull ? amount : Math.abs(indicator) * (isNegative ? -1 : 1);
    return {
      ...column,
      indicator: { height: heightOf(marked), isFull, isAtEnd: isFull || indicator === 0 },
    };
  });
  return {
    columns,
    height: Math.max(line, ...columns.map(({ top, height }) => top + height)),
    points: points.map((point) => line - scale * point - min / 2),
  };
}
