/*
 * Checks which form of its names an axis shows as space gets scarce: full, short, cut, narrow, or
 * only some of them. The helper write sets names at equal steps and measures a text by its number
 * of characters, so steps and widths have the same unit. The language is a shared setting and goes
 * back to English after each test.
 */
import { afterEach, expect, test } from "vitest";
import { monthNames, storySettings } from "#core";
import { fitNames } from "../../../src/charts/axis-names";

afterEach(() => storySettings.setConfig("lang", "en"));

const autumn = ["September", "October", "November"];
const year = "January February March April May June July August September October November December".split(
  " ",
);

// Unlike the language, these names stay in the shared table after a test.
Object.assign(monthNames, {
  "ar-short": "يناير فبراير مارس أبريل مايو يونيو يوليو أغسطس سبتمبر أكتوبر نوفمبر ديسمبر".split(" "),
});

/** Names with this distance, in characters. The last one is chosen. */
const write = (names: string[], step: number, allowsLetters = false) =>
  fitNames(names, {
    positions: names.map((_, i) => i * step),
    chosen: names.length - 1,
    measure: (text) => text.length,
    allowsLetters,
  }).join(" ");

// "September" has 9 characters, yet a step of 11 is too narrow for it, so some space is kept
// between names.
test.each([
  ["in full", autumn, 13, "September October November"],
  ["in short", autumn, 11, "Sep Oct Nov"],
  ["with their years", ["September 2026", "May 2027"], 14, "Sep 2026 May 2027"],
  ["cut, if they are no months", ["Supermarket", "Rent"], 11, "Superm… Rent"],
])("names on an axis are %s if they fit", (_what, names, step, expected) => {
  expect(write(names, step)).toBe(expected);
});

test("a narrow axis of a year shows every second month, and always the chosen one", () => {
  // Names that are left out leave extra spaces in the joined text, which are removed before
  // comparing.
  expect(write(year, 5).replace(/ +/g, " ").trim()).toBe("Feb Apr Jun Aug Oct Dec");
});

test.each([
  ["en", year, "J F M A M J J A S O N Dec"],
  ["he", ["יוני", "יולי", "ינואר"], "6 7 ינו'"],
  // In Arabic the short names are as long as the others, and never cut.
  ["ar", ["يوليو", "أغسطس", "سبتمبر"], "ل غ سبتمبر"],
])("in %s months may have the browser's narrow names, except the chosen one", (lang, names, expected) => {
  storySettings.setConfig("lang", lang);
  expect(write(names, 6.5, true)).toBe(expected);
});
