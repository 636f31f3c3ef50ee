import { afterEach, expect, test } from "vitest";
import { offsetDate, TypedTable } from "#processing";

const ownZone = process.env.TZ;

afterEach(() => {
  if (ownZone === undefined) delete process.env.TZ;
  else process.env.TZ = ownZone;
});

/** The days from one date on, in a calendar without clock changes. */
function listDays(start: string, count: number) {
  return Array.from({ length: count }, (_, day) =>
    new Date(Date.parse(start) + day * 86_400_000).toISOString().slice(0, 10),
  );
}

// In São Paulo the clocks once changed at midnight: such a day began at one o'clock.
test.each(["America/New_York", "America/Sao_Paulo", "Asia/Jerusalem", "Asia/Tokyo"])(
  "days are counted, compared and sent without a shift in %s",
  (zone) => {
    process.env.TZ = zone;
    const days = listDays("2018-01-01", 500);
    const counted = days.map((_, count) => offsetDate("2018-01-01", count));
    expect(counted.map(String)).toEqual(days);
    expect(JSON.parse(JSON.stringify(counted))).toEqual(days);

    for (let i = 4; i < days.length; i++) {
      const rows = days.slice(i - 4, i + 3).map((day) => [`${day}T23:59:59.000Z`]);
      const lastThree = new TypedTable({ cols: ["date"], rows }).filterByDays("date", days[i], -2);
      expect(lastThree.getColumn("date")?.map((date) => String(date).slice(0, 10))).toEqual(
        days.slice(i - 2, i + 1),
      );
    }
  },
);
