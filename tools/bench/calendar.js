/** Measures how long a calendar takes to sort a customer's transactions into the days of a month. */
import { join } from "node:path";
import { root } from "../build.js";
import { compile } from "../compile.js";

const count = 10_000;

/**
 * The days and minutes repeat after 31 and 60 entries, so neighbours fall on different days and
 * the input isn't in order of date. For id 61, 61 % 31 + 1 gives day 31 and 61 % 60 gives minute
 * 01.
 */
const actionableSrc = Array.from({ length: count }, (_, id) => {
  const [day, minute] = [(id % 31) + 1, id % 60].map((number) => String(number).padStart(2, "0"));
  return { id, date: `2026-05-${day}T12:${minute}:00.000Z`, type: "Out" };
});

export async function measureCalendar() {
  const code = await compile(join(root, "src/processing/blocks/calendar-days.ts"), "es");
  // A data URL loads the compiled text without a file. Relative imports can't resolve from there,
  // so the module must arrive bundled.
  const { listDays } = await import(`data:text/javascript;base64,${Buffer.from(code).toString("base64")}`);
  const start = performance.now();
  const days = listDays({ startDate: "2026-05-01", endDate: "2026-05-31", actionableSrc });
  const time = performance.now() - start;
  // May has 31 days, so the expected list holds five more entries. Another month may need another
  // number.
  if (days.length !== 36) throw new Error(`The month has ${days.length} days`);
  console.log(`a month over ${count.toLocaleString("en")} transactions: ${time.toFixed(1)} ms, at most 15`);
}
