import { monthNames, weekDays } from "./name-tables";

/** Year, month and day, or month, day and year. A time may follow. */
const dateAndTime = /^\s*\d+\/\d+\/\d+(\s+\d+:\d+(:\d+)?)?/;

/** Turns "2021-03-15T10:20:30.000Z" into "2021/03/15 10:20:30", which every browser reads as local time. */
export const withoutZone = (text: string) =>
  text.replace(/\..*/s, "").replaceAll("T", " ").replaceAll("-", "/");

/** Some servers send dates as milliseconds since 1970. */
export const isTimestamp = (date: unknown) => /^\d{12,13}$/.test(String(date));

/**
 * Reads a date of the server ("2021-03-15", "2021-03-15T10:20:30.000Z") or of a text ("03/15/2021") as local time, so
 * that the customer sees the day that is written. Without a date in the text, the result is an invalid date.
 */
export function readDate(text: string) {
  if (isTimestamp(text)) return new Date(Number(text));
  return new Date(dateAndTime.exec(withoutZone(text))?.[0] ?? Number.NaN);
}

export const twoDigits = (value: number) => String(value).padStart(2, "0");

/** The day of the month, with "DD" as two digits. A text without a date is returned unchanged. */
export function dayNumber(text: string, format?: string) {
  const day = readDate(text).getDate();
  if (Number.isNaN(day)) return text;
  return format === "DD" && day < 10 ? twoDigits(day) : day;
}

const hebrewOrdinals = "ראשון שני שלישי רביעי חמישי שישי שביעי שמיני תשיעי עשירי".split(" ");

/**
 * The first word of a date for screen readers. Hebrew has ordinals for the first ten days of a month, and uses numbers
 * for the others.
 */
export function spokenDay(text: string, lang: string) {
  const day = dayNumber(text);
  if (typeof day === "string" || day > 10) return day;
  const names = lang === "he" ? hebrewOrdinals : weekDays[lang];
  return names && (names[day - 1] ?? day);
}

/** The month from 0 to 11 for a date, or for a number from 1 to 12. Other numbers give nothing. */
function monthIndex(value: string | number) {
  if (!/^\s*[+-]?\d+\s*$/.test(String(value))) return readDate(String(value)).getMonth();
  const month = Number(value);
  return month >= 1 && month <= 12 ? month - 1 : undefined;
}

/** The name of the month, in English if the language has none. An invalid month number is returned unchanged. */
export function monthName(value: string | number, lang: string, short?: boolean) {
  const index = monthIndex(value);
  if (index === undefined) return value;
  const names = short
    ? (monthNames[`${lang}-short`] ?? monthNames["en-short"])
    : (monthNames[lang] ?? monthNames.en);
  return names?.[index];
}

/** The month as two digits. An invalid month number is returned unchanged. A text without a date gives nothing. */
export function monthNumber(value: string | number) {
  const index = monthIndex(value);
  if (index === undefined) return value;
  return Number.isNaN(index) ? undefined : twoDigits(index + 1);
}

/** The year, or its last two digits. A text without a date gives nothing. */
export function yearNumber(text: string, isShort?: boolean) {
  const year = readDate(text).getFullYear();
  if (!Number.isNaN(year)) return String(year).slice(isShort ? 2 : 0);
}

/** A day with its English suffix: 1st, 2nd, 3rd, 4th. */
export function ordinalDay(day: number) {
  const ending = day > 3 && day < 21 ? "th" : (["th", "st", "nd", "rd"][day % 10] ?? "th");
  return `${day}${ending}`;
}

/**
 * The text for screen readers of a chart label such as "Jan" or "Feb22": the full name of the month, and the day if
 * there is one.
 */
export function nthDate(label: string, lang: string) {
  const text = label.toLowerCase();
  const shortNames = (monthNames[`${lang}-short`] ?? []).map((name) => name.toLowerCase());
  // "11月" also contains "1月", so the longest match counts.
  const [shortName = ""] = shortNames
    .filter((name) => text.includes(name))
    .sort((one, other) => other.length - one.length);
  const fullName = monthNames[lang]?.[shortNames.indexOf(shortName)];
  if (fullName === undefined) return label;
  const day = text.replace(shortName, "");
  return /^\d+$/.test(day) ? `${fullName} ${ordinalDay(Number(day))}` : fullName;
}
