import { monthNames, weekDays } from "../texts/name-tables";

/** Year, month and day, or month, day and year, with a time that may follow. */
const dateAndTime = /^\s*\d+\/\d+\/\d+(\s+\d+:\d+(:\d+)?)?/;

/** The date "2021-03-15T10:20:30.000Z" as "2021/03/15 10:20:30", which no browser takes for another time zone's. */
export const withoutZone = (text: string) =>
  text.replace(/\..*/s, "").replaceAll("T", " ").replaceAll("-", "/");

/**
 * Reads a date of the server ("2021-03-15", "2021-03-15T10:20:30.000Z") or of a text ("03/15/2021") as a local day
 * and time: the customer sees the day that is written. A text that holds no such date gives an invalid one.
 */
export function readDate(text: string) {
  return new Date(dateAndTime.exec(withoutZone(text))?.[0] ?? Number.NaN);
}

export const twoDigits = (value: number) => String(value).padStart(2, "0");

/** The day of the month, with "DD" written as two digits; a text without a date comes back unchanged. */
export function dayNumber(text: string, format?: string) {
  const day = readDate(text).getDate();
  if (Number.isNaN(day)) return text;
  return format === "DD" && day < 10 ? twoDigits(day) : day;
}

const hebrewOrdinals = "ראשון שני שלישי רביעי חמישי שישי שביעי שמיני תשיעי עשירי".split(" ");

/** The word that begins a spoken date: Hebrew has ordinals for the first ten days of a month, then come numbers. */
export function spokenDay(text: string, lang: string) {
  const day = dayNumber(text);
  if (typeof day === "string" || day > 10) return day;
  const names = lang === "he" ? hebrewOrdinals : weekDays[lang];
  return names && (names[day - 1] ?? day);
}

/** The month, 0 to 11, of a date or of a month number 1 to 12; nothing for any other number. */
function monthIndex(value: string | number) {
  if (!/^\s*[+-]?\d+\s*$/.test(String(value))) return readDate(String(value)).getMonth();
  const month = Number(value);
  return month >= 1 && month <= 12 ? month - 1 : undefined;
}

/** The month's name, in English where the language has none. A number that is no month comes back unchanged. */
export function monthName(value: string | number, lang: string, short?: boolean) {
  const index = monthIndex(value);
  if (index === undefined) return value;
  const names = short
    ? (monthNames[`${lang}-short`] ?? monthNames["en-short"])
    : (monthNames[lang] ?? monthNames.en);
  return names?.[index];
}

/** The month as two digits. A number that is no month comes back unchanged; a text without a date gives nothing. */
export function monthNumber(value: string | number) {
  const index = monthIndex(value);
  if (index === undefined) return value;
  return Number.isNaN(index) ? undefined : twoDigits(index + 1);
}

/** The year, on request its last two digits; a text without a date gives nothing. */
export function yearNumber(text: string, isShort?: boolean) {
  const year = readDate(text).getFullYear();
  if (!Number.isNaN(year)) return String(year).slice(isShort ? 2 : 0);
}

/** A day with its English ending: 1st, 2nd, 3rd, 4th. */
export function ordinalDay(day: number) {
  const ending = day > 3 && day < 21 ? "th" : (["th", "st", "nd", "rd"][day % 10] ?? "th");
  return `${day}${ending}`;
}

/** A chart label such as "Jan" or "Feb22" as it is read aloud: the full month name and the day, if one follows. */
export function nthDate(label: string, lang: string) {
  const text = label.toLowerCase();
  const shortNames = (monthNames[`${lang}-short`] ?? []).map((name) => name.toLowerCase());
  // "11月" holds "1月" too.
  const [shortName = ""] = shortNames
    .filter((name) => text.includes(name))
    .sort((one, other) => other.length - one.length);
  const fullName = monthNames[lang]?.[shortNames.indexOf(shortName)];
  if (fullName === undefined) return label;
  const day = text.replace(shortName, "");
  return /^\d+$/.test(day) ? `${fullName} ${ordinalDay(Number(day))}` : fullName;
}
