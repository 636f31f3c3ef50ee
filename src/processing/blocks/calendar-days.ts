import { listOf, mapsOf, readDate, settings } from "#core";

export interface CalendarTransaction {
  id: unknown;
  date: unknown;
  type: "In" | "Out" | null;
}

/** The data of a calendar: a block of a story or of a card. Any field may be missing. */
export interface CalendarPeriod {
  startDate?: unknown;
  endDate?: unknown;
  /** The day that is chosen at first. */
  default?: unknown;
  /** The transactions. */
  actionableSrc?: unknown;
  /** Dates, and for each of them the number of days that are marked before and after it. */
  highlightedSrc?: unknown;
  markedRange?: unknown;
  [key: string]: unknown;
}

/** The first or last day of a marked range, or the day next to it. */
export type RangePosition = "first" | "after-first" | "before-last" | "last";

/** One cell of a calendar. */
export interface CalendarDay {
  date: Date;
  /** An empty cell before the first day, which fills up the week. */
  isBlank: boolean;
  isFirst: boolean;
  isLast: boolean;
  isDefault: boolean;
  transactions: readonly CalendarTransaction[];
  isInRange: boolean;
  rangePositions: readonly RangePosition[];
}

const toDate = (value: unknown) => (value instanceof Date ? value : readDate(String(value)));

/** Counts local days, since a clock change makes some of them longer than others. An invalid date gives NaN. */
const countDays = (date: Date) => Date.UTC(date.getFullYear(), date.getMonth(), date.getDate()) / 86_400_000;

function sortIntoDays(transactions: CalendarTransaction[]) {
  const days = new Map<number, CalendarTransaction[]>();
  // Thousands of transactions share a few dates, and reading one takes time.
  const known = new Map<unknown, CalendarTransaction[]>();
  for (const transaction of transactions) {
    const { date } = transaction;
    const written = typeof date === "string" ? date.trim().slice(0, "2026-05-31".length) : date;
    let sameDay = known.get(written);
    if (!sameDay) {
      const day = countDays(toDate(written));
      sameDay = days.get(day) ?? [];
      days.set(day, sameDay);
      known.set(written, sameDay);
    }
    sameDay.push(transaction);
  }
  return days;
}

interface Range {
  from: number;
  to: number;
}

function listRanges({ highlightedSrc, markedRange }: CalendarPeriod): Range[] {
  const lengths = listOf(markedRange);
  // A date without a length marks nothing.
  return listOf(highlightedSrc)
    .slice(0, lengths.length)
    .map((date, index) => {
      const [middle, length] = [countDays(toDate(date)), Number(lengths[index])];
      return { from: middle - length, to: middle + length };
    });
}

function positionsIn({ from, to }: Range, day: number) {
  const positions: RangePosition[] = [];
  if (day === from) positions.push("first");
  if (day === from + 1) positions.push("after-first");
  if (day === to - 1) positions.push("before-last");
  if (day === to) positions.push("last");
  return positions;
}

/** The day with which weeks begin: 0 for Sunday, 1 for Monday in builds and projects that want it. */
export const weekStart = () => (settings.read("calendarSunFirst") ? 0 : 1);

/** The cells of a calendar, from the first day of the first week to the last day. */
export function listDays(period: CalendarPeriod): CalendarDay[] {
  const start = toDate(period.startDate);
  const [first, last] = [countDays(start), countDays(toDate(period.endDate))];
  const chosen = countDays(toDate(period.default));
  const transactions = sortIntoDays(mapsOf<CalendarTransaction>(period.actionableSrc));
  const ranges = listRanges(period);
  const blanks = (start.getDay() - weekStart() + 7) % 7;

  const days: CalendarDay[] = [];
  for (let day = first - blanks; day <= last; day++) {
    const isBlank = day < first;
    const marked = isBlank ? [] : ranges;
    days.push({
      date: new Date(start.getFullYear(), start.getMonth(), start.getDate() + day - first),
      isBlank,
      isFirst: day === first,
      isLast: day === last,
      isDefault: day === chosen,
      transactions: (!isBlank && transactions.get(day)) || [],
      isInRange: marked.some(({ from, to }) => day === to || (from < day && day < to)),
      rangePositions: marked.flatMap((range) => positionsIn(range, day)),
    });
  }
  return days;
}
