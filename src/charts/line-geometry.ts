import { type CurveFactory, curveCardinal, curveLinear, curveMonotoneX, line } from "d3-shape";
import { readDate, readOwn } from "#core";

export interface LineSizes {
  /** The room of the line itself. */
  width: number;
  height: number;
  /** Where the area under the line ends, counted from the upper edge of that room. */
  bottom?: number;
  /** "linear" or "monotone"; everything else is drawn as a soft curve. */
  curve?: string;
  /** The latest point is on the left. */
  isMirrored?: boolean;
}

export interface LineValue {
  /** A month as a number from 1 to 12, or a date. Anything else has no place in time. */
  category?: unknown;
  /** Null if the value is unknown: the line skips the point. */
  value: number | null;
}

/** One decimal is enough for the eye and keeps the markup short. */
const round = (length: number) => Math.round(10 * length) / 10;

type Place = [x: number, y: number];

const curves: Readonly<Record<string, CurveFactory>> = { linear: curveLinear, monotone: curveMonotoneX };
const softCurve = curveCardinal.tension(0.1);

const monthOf = (category: unknown) => (/^(0?[1-9]|1[0-2])$/.test(String(category)) ? Number(category) : 0);

/** Points in time for months, which may run into the next year, or for dates. Anything else is spaced evenly. */
function placeInTime(categories: readonly unknown[]) {
  const months = categories.map(monthOf);
  if (months.every(Boolean)) {
    let year = 0;
    return months.map((month, i) => {
      if (month < (months[i - 1] ?? 0)) year++;
      return 12 * year + month;
    });
  }
  const days = categories.map((category) => readDate(String(category)));
  if (days.some((day) => Number.isNaN(day.getTime()))) return categories.map((_, i) => i);
  // Months are spaced evenly, whatever day the data of a month ends on.
  const counted = days.map((day) => 12 * day.getFullYear() + day.getMonth());
  return new Set(counted).size === days.length ? counted : days.map((day) => day.getTime());
}

/** Months of the axis and of the line count from the same year, even if they begin in different months. */
function placeTicks(ticks: readonly unknown[], categories: readonly unknown[], times: readonly number[]) {
  const tickTimes = placeInTime(ticks);
  for (const [i, category] of categories.entries()) {
    const shared = ticks.findIndex((tick) => String(tick) === String(category));
    const distance = (times[i] ?? 0) - (tickTimes[shared] ?? Number.NaN);
    if (!Number.isNaN(distance)) return tickTimes.map((time) => time + distance);
  }
  return tickTimes;
}

/** The height of the straight line between two points at `x`. Outside the line it is that of the nearest end. */
function heightAt(x: number, places: readonly Place[]) {
  const next = places.findIndex((place) => place[0] >= x);
  const after = places[next] ?? places[places.length - 1];
  const before = places[next - 1] ?? after;
  if (!before || !after) return 0;
  return before[1] + ((after[1] - before[1]) * (x - before[0])) / (after[0] - before[0] || 1);
}

/**
 * Where a line runs: the earliest point at one edge and the latest at the other, the least value at the bottom. Ticks
 * are at their months and reach up to the line.
 */
export function layOutLine(points: readonly LineValue[], ticks: readonly unknown[], sizes: LineSizes) {
  const { width, height, bottom = height, isMirrored } = sizes;
  const categories = points.map(({ category }) => category);
  const times = placeInTime(categories);
  const tickTimes = placeTicks(ticks, categories, times);
  const values = points.flatMap(({ value }) => value ?? []);
  const [start, end] = [Math.min(...times, ...tickTimes), Math.max(...times, ...tickTimes)];
  const [low, high] = [Math.min(...values), Math.max(...values)];

  const share = (value: number, from: number, to: number) => (value - from) / (to - from || 1);
  const xOf = (time = start) => round(width * share(time, start, end));
  const yOf = (value: number) => round(height - height * share(value, low, high));
  const turn = (x: number) => round(isMirrored ? width - x : x);
  const places = points.map(({ value }, i): Place | undefined =>
    value === null ? undefined : [xOf(times[i]), yOf(value)],
  );
  const onLine = places.flatMap((place) => (place ? [place] : []));
  const outline = onLine.map(([x, y]): Place => [turn(x), y]);
  const curve = readOwn(curves, sizes.curve ?? "") ?? softCurve;
  const path = line<Place>().curve(curve)(outline) ?? "";
  const [first, last] = [outline[0]?.[0], outline[outline.length - 1]?.[0]];
  return {
    /** The place of each point that has a value. */
    places: places.map((place): Place | undefined => place && [turn(place[0]), place[1]]),
    ticks: tickTimes.map(xOf).map((x) => ({ x: turn(x), top: round(heightAt(x, onLine)) })),
    line: path,
    area: path && `${path}L${last},${bottom}L${first},${bottom}Z`,
  };
}
