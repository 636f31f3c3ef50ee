/*
 * Checks how listDays turns a date range into calendar days: blank days that fill the first week,
 * then one entry per date with its transactions and range marks. The results depend on two pieces
 * of shared state, the first weekday in settings and the time zone in process.env.TZ, so each is
 * put back after use.
 */
import { afterEach, expect, onTestFinished, test } from "vitest";
import { settings } from "#core";
import { type CalendarDay, listDays } from "#processing";

const ownZone = process.env.TZ;

afterEach(() => {
  // Assigning undefined to an environment variable would store the text undefined, so a variable
  // that was not set has to be deleted.
  if (ownZone === undefined) delete process.env.TZ;
  else process.env.TZ = ownZone;
});

const monthOf = (startDate: string, endDate: string) => ({ startDate, endDate });
const numberOf = ({ date }: CalendarDay) => date.getDate();

test.each([
  ["begins on a Sunday", monthOf("2021-08-01", "2021-08-31"), 0, 0, 31],
  ["begins on a Sunday, in weeks from Monday on", monthOf("2021-08-01", "2021-08-31"), 1, 6, 31],
  ["begins on a Monday, in weeks from Monday on", monthOf("2021-02-01", "2021-02-28"), 1, 0, 28],
  ["begins on a Saturday", monthOf("2021-05-01", "2021-05-31"), 0, 6, 31],
  ["is one day, a Monday", monthOf("2020-06-01", "2020-06-01"), 0, 1, 1],
  ["has no last day", { startDate: "2021-05-01" }, 0, 0, 0],
  ["has a first day that is none", monthOf("May", "2021-05-31"), 0, 0, 0],
])("a month that %s", (_name, month, weekStart, blanks, count) => {
  // The blanks are the distance from the week's first day. August 2021 begins on a Sunday, so
  // there are none in weeks from Sunday and six in weeks from Monday.
  settings.setConfig({ calendarSunFirst: weekStart === 0 });
  onTestFinished(() => settings.setConfig({ calendarSunFirst: true }));
  const days = listDays(month);
  expect(days.filter(({ isBlank }) => isBlank)).toHaveLength(blanks);
  expect(days.slice(blanks).map(numberOf)).toEqual(Array.from({ length: count }, (_, day) => day + 1));
  expect(days.findIndex(({ isFirst }) => isFirst)).toBe(count ? blanks : -1);
  // This also covers the empty list, where both sides are -1.
  expect(days.findIndex(({ isLast }) => isLast)).toBe(days.length - 1);
});

// In São Paulo the clocks changed at midnight: that day began at one o'clock.
test.each([
  ["America/New_York", "2026-03"],
  ["America/New_York", "2026-11"],
  ["America/Sao_Paulo", "2018-11"],
  ["Asia/Jerusalem", "2026-03"],
])("in %s each day of %s is listed once, with its own transactions", (zone, month) => {
  process.env.TZ = zone;
  const dates = Array.from({ length: 30 }, (_, day) => `${month}-${String(day + 1).padStart(2, "0")}`);
  // Each date gets two transactions, one without a time and one in the last second of the day in
  // UTC. Converted to Jerusalem time, the second would slip to the next day.
  const actionableSrc = dates.flatMap((date) => [{ date }, { date: `${date}T23:59:59.000Z` }]);
  const days = listDays({ ...monthOf(`${month}-01T00:30:00.000Z`, `${month}-30`), actionableSrc }).filter(
    ({ isBlank }) => !isBlank,
  );
  expect(days.map(numberOf)).toEqual(dates.map((_, day) => day + 1));
  expect(days.map(({ transactions }) => transactions.map(({ date }) => String(date).slice(0, 10)))).toEqual(
    dates.map((date) => [date, date]),
  );
});

test("ranges are marked by day, whatever the time, and a date without a length marks nothing", () => {
  // Lengths belong to dates by position: 2 marks the 8th to the 12th around the 10th, 0 marks the
  // 20th alone with its neighbours, and the 28th has no length.
  const days = listDays({
    startDate: "2021-03-01T18:00:00.000Z",
    endDate: "2021-03-31",
    highlightedSrc: ["2021-03-10", new Date(2021, 2, 20, 12), "2021-03-28"],
    markedRange: [2, 0],
  });
  const marked = days.flatMap(({ date, isInRange, rangePositions }) =>
    isInRange || rangePositions.length > 0 ? [[date.getDate(), isInRange, ...rangePositions]] : [],
  );
  expect(marked).toEqual([
    [8, false, "first"],
    [9, true, "after-first"],
    [10, true],
    [11, true, "before-last"],
    [12, true, "last"],
    [19, false, "before-last"],
    [20, true, "first", "last"],
    [21, false, "after-first"],
  ]);
});
