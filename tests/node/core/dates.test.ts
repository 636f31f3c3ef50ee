/*
 * Calls the date helpers by name with ISO dates, other notations and plain words. Text they can't
 * read mostly comes back unchanged, but monthNumber gives undefined for it.
 */
import { expect, test } from "vitest";
import { apiNames } from "../../../src/builds/api-names";

const { date } = apiNames.utils;

// The Hebrew names count days of the month, not weekdays: the 2nd and the 7th have words, the 15th
// stays the number 15. An unknown language such as "xx" falls back to English.
test.each<[keyof typeof date, unknown[], unknown]>([
  ["dayNumber", ["2021-03-05"], 5],
  ["dayNumber", ["2021-03-05T23:59:59Z", "DD"], "05"],
  ["dayNumber", ["03/25/2021", "DD"], 25],
  ["dayNumber", ["Block 3"], "Block 3"],
  ["dayNumber", ["15.03.2021"], "15.03.2021"],
  ["dayName", ["2021-03-02", "he"], "שני"],
  ["dayName", ["2021-03-07", "he"], "שביעי"],
  ["dayName", ["2021-03-15", "he"], 15],
  ["monthName", ["2021-03-15", "de", true], "März"],
  ["monthName", ["2021-03-15", "xx", true], "Mar"],
  ["monthName", ["3", "fr"], "Mars"],
  ["monthName", ["13", "en"], "13"],
  ["monthNumber", ["2021-03-15T10:20:30.000Z"], "03"],
  ["monthNumber", [10], "10"],
  ["monthNumber", ["soon"], undefined],
  ["yearNumber", ["2021-03-15"], "2021"],
  ["yearNumber", ["2021-03-15", true], "21"],
  ["nthDate", ["Dec1", "en"], "December 1st"],
  ["nthDate", ["Mar11", "en"], "March 11th"],
  ["nthDate", ["Feb22", "en"], "February 22nd"],
  ["nthDate", ["11月", "ja"], "11月"],
  ["nthDate", ["十二月3", "zh"], "十二月 3rd"],
  ["nthDate", ["Jan 3", "en"], "January"],
  ["nthDate", ["Total", "en"], "Total"],
])("%s of %j is %j", (name, values, expected) => {
  // Reflect.apply passes just the arguments in the row, so the helper's own defaults cover the
  // rest.
  expect(Reflect.apply(date[name], undefined, values)).toBe(expected);
});
