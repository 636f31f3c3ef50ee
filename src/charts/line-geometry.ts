import { readDate } from "#core";
import { drawCurve, type Point } from "./curves";

export interface LineSizes {
  /** The size of the line itself. */
  width: number;
  height: number;
  /** Where the area under the line ends, counted from the upper edge of the line. */
  bottom?: number;
  /** "linear" or "monotone"; everything else is drawn as a soft curve. */
  curve?: string;
  /** The latest point is on the left. */
  isMirrored?: boolean;
}

export interface LineValue {
  /** A month as a number from 1 to 12, or a date. Anything else is no point in time. */
  category?: unknown;
  /** Null if the value is unknown: the line skips the point. */
  value: number | null;
}

/** One decimal is exact enough, and keeps the markup short. */
const round = (length: number) => Math.round(10 * length) / 10;

const monthOf = (category: unknown) => (/^(0?[1-9]|1[0-2])$/.test(String(category)) ? Number(category) : 0);

/** A month that is lower than the one before it belongs to the next year. */
function countMonths(months: readonly number[]) {
  let year = 0;
  return months.map((month, i) => {
    if (month < (months[i - 1] ?? 0)) year++;
    return 12 * year + month;
  });
}

const spanOf = (times: readonly number[]) => Math.max(...times) - Math.min(...times);

/** Months of the axis and of the line count from the same year, even if they begin in different months. */
function alignMonths(times: readonly number[], others: readonly number[]) {
  const sameMonths = times.map((time) => others.find((other) => (other - time) % 12 === 0));
  const isPartOfOthers = new Set(sameMonths).size === new Set(times).size && !sameMonths.includes(undefined);
  // A list with its newest month first seems to span years. Then the months get the times of the other list.
  if (spanOf(times) > spanOf(others) && isPartOfOthers) return sameMonths as number[];
  const shared = sameMonths.findIndex((month) => month !== undefined);
  const distance = (sameMonths[shared] ?? 0) - (times[shared] ?? 0);
  return times.map((time) => time + distance);
}

/** Several points with one month are days of it: they are spread over the time until the next month. */
const spreadDays = (months: readonly number[]) =>
  months.map((month, i) => {
    const first = months.indexOf(month);
    return month + (i - first) / (months.lastIndexOf(month) - first + 1);
  });

/**
 * The times of points and ticks, in the same unit: months, which may continue in the next year, or dates. Anything else
 * is spaced evenly.
 */
function readTimes(points: readonly unknown[], ticks: readonly unknown[]) {
  const months = [points.map(monthOf), ticks.map(monthOf)] as const;
  if (months.flat().every(Boolean)) {
    const [ofPoints, ofTicks] = [countMonths(months[0]), countMonths(months[1])];
    const times = spanOf(ofPoints) > spanOf(ofTicks) ? alignMonths(ofPoints, ofTicks) : ofPoints;
    return [spreadDays(times), alignMonths(ofTicks, times)];
  }
  const days = [points, ticks].map((list) => list.map((category) => readDate(String(category))));
  if (days.flat().some((day) => Number.isNaN(day.getTime())))
    return [points, ticks].map((list) => list.map((_, i) => i));
  // Months are spaced evenly, whatever day the data of a month ends on.
  const counted = days.map((list) => list.map((day) => 12 * day.getFullYear() + day.getMonth()));
  const isMonthly = counted.every((list) => new Set(list).size === list.length);
  return isMonthly ? counted : days.map((list) => list.map((day) => day.getTime()));
}

/**
 * The height of the line at `x`, as if its points were joined by straight lines. Outside the line it is the height of
 * the nearest end.
 */
function heightAt(x: number, points: readonly Point[]) {
  const next = points.findIndex((point) => point[0] >= x);
  const after = points[next] ?? points[points.length - 1];
  const before = points[next - 1] ?? after;
  if (!before || !after) return 0;
  return before[1] + ((after[1] - before[1]) * (x - before[0])) / (after[0] - before[0] || 1);
}

const share = (value: number, from: number, to: number) => (value - from) / (to - from || 1);

/** The range of the values, and the height of each, counted from the upper edge of the line. */
export function scaleValues(points: readonly LineValue[], height: number) {
  const values = points.flatMap(({ value }) => value ?? []);
  const [low, high] = [Math.min(...values), Math.max(...values)];
  return { low, high, yOf: (value: number) => round(height - height * share(value, low, high)) };
}

/**
 * The shape of a line: the earliest point is at one edge and the latest at the other, the lowest value at the bottom.
 * Ticks are at their months and reach up to the line.
 */
export function layOutLine(points: readonly LineValue[], ticks: readonly unknown[], sizes: LineSizes) {
  const { width, height, bottom = height, isMirrored } = sizes;
  const categories = points.map(({ category }) => category);
  const [times = [], tickTimes = []] = readTimes(categories, ticks);
  const { yOf } = scaleValues(points, height);
  const [start, end] = [Math.min(...times, ...tickTimes), Math.max(...times, ...tickTimes)];
  const xOf = (time = start) => round(width * share(time, start, end));
  const mirror = (x: number) => round(isMirrored ? width - x : x);
  const positions = points.map(({ value }, i): Point | undefined =>
    value === null ? undefined : [xOf(times[i]), yOf(value)],
  );
  const onLine = positions.flatMap((position) => (position ? [position] : []));
  const outline = onLine.map(([x, y]): Point => [mirror(x), y]);
  const path = drawCurve(outline, sizes.curve);
  const [first, last] = [outline[0]?.[0], outline[outline.length - 1]?.[0]];
  return {
    /** The position of each point that has a value. */
    positions: positions.map((position): Point | undefined => position && [mirror(position[0]), position[1]]),
    ticks: tickTimes.map(xOf).map((x) => ({ x: mirror(x), top: round(heightAt(x, onLine)) })),
    line: path,
    area: path && `${path}L${last},${bottom}L${first},${bottom}Z`,
  };
}
