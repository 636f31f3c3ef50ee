export interface ColumnValue {
  /** Null if the data has no number. */
  value: number | null;
  /** A second amount, marked in the column: what the month had reached by the same day. */
  indicator?: number;
}

/** In px */
export interface ColumnHeights {
  /** The highest column above the line and the lowest below it are together as high as this and `min`. */
  total: number;
  /** The least height, so that small amounts and months without any can be seen too. */
  min: number;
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
  { total, min }: ColumnHeights,
  points: readonly number[] = [],
) {
  const amounts = [...values.map(({ value }) => value ?? 0), ...points];
  const [lowest, highest] = [Math.min(...amounts), Math.max(...amounts)];
  const scale = (total + min) / (Math.max(0, highest) - Math.min(0, lowest) || 1);
  const heightOf = (amount: number) => Math.max(min, scale * Math.abs(amount));
  const line = highest < 0 ? 0 : heightOf(highest);

  const columns = values.map(({ value, indicator }): Column => {
    const amount = value ?? 0;
    const isNegative = amount < 0;
    const height = heightOf(amount);
    const column = { height, top: isNegative ? line : line - height, isNegative };
    if (indicator === undefined) return column;
    const isFull = Math.abs(indicator) >= Math.abs(amount);
    return {
      ...column,
      indicator: {
        height: isFull ? height : heightOf(indicator),
        isFull,
        isAtEnd: isFull || indicator === 0,
      },
    };
  });
  return {
    columns,
    height: Math.max(line, ...columns.map(({ top, height }) => top + height)),
    points: points.map((point) => line - scale * point),
  };
}
