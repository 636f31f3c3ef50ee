import {
  logger,
  monthName,
  monthNames,
  readDate,
  storySettings,
  twoDigits,
  weekDays,
  withoutZone,
} from "#core";
import { looselyEqual, toText } from "./operators";

const isoDay = (date: Date) =>
  `${date.getFullYear()}-${twoDigits(date.getMonth() + 1)}-${twoDigits(date.getDate())}`;

export const isValidDate = (date: Date) => !Number.isNaN(date.getTime());

/** A day that an expression computed. As a text, also in requests, it has the format of dates in facts. */
class CalendarDay extends Date {
  override toString(): string {
    return isValidDate(this) ? isoDay(this) : "";
  }

  override toJSON(): string {
    return this.toString();
  }
}

function readDay(value: unknown) {
  if (!toText(value)) return new Date(Number.NaN);
  if (typeof value !== "string" && !(value instanceof Date)) throw new TypeError(`Not a date: '${value}'`);
  return typeof value === "string" ? readDate(value) : new Date(value);
}

export const isWholeNumber = (value: unknown) => /^\s*[+-]?\d+(\.0*)?\s*$/.test(String(value));

/** The number of days or months to move a date by: "2 days" gives 2, a text without a number gives 0. */
const readOffset = (modifier: unknown) => Number.parseInt(String(modifier), 10) || 0;

/** The date some days later, in the calendar of the device. */
export function offsetDate(value: unknown, days: unknown) {
  const day = new CalendarDay(readDay(value));
  day.setDate(day.getDate() + readOffset(days));
  return day;
}

/** The day of the month, moved by some days if wanted. */
export const getDay = (value: unknown, modifier?: unknown) => offsetDate(value, modifier).getDate();

/** The month, 1 to 12, of a date or a month number, moved by some months if wanted. */
export function getMonth(value: unknown, modifier?: unknown) {
  const date = readDay(value);
  const month = isWholeNumber(value) ? Number(value) : date.getMonth() + 1;
  const offset = readOffset(modifier);
  return offset ? ((((month - 1 + offset) % 12) + 12) % 12) + 1 : month;
}

/** The date some months later, on the last day of a month that is too short for it. */
export function getDateMonth(value: unknown, modifier?: unknown) {
  const date = readDay(value);
  if (!isValidDate(date)) {
    logger.verbose(`dateUtils.getDateMonth(): invalid input + '${value}'`);
    return value;
  }
  const offset = readOffset(modifier);
  if (!offset) return withoutZone(String(value));
  const day = date.getDate();
  const [year, month] = [date.getFullYear(), date.getMonth() + offset];
  const lastDay = new Date(year, month + 1, 0).getDate();
  return isoDay(new Date(year, month, Math.min(day, lastDay)));
}

export const getMonthName = (lang: string) => monthNames[lang] ?? monthNames.en;

/** The position of a month's name, or -1. Hebrew short names end in an apostrophe, which labels may leave out. */
export function getMonthNumber(lang: string, name: unknown) {
  const plain = (text: unknown) => String(text).replaceAll("'", "");
  const names = monthNames[lang] ?? monthNames.en ?? [];
  return names.findIndex((each) => plain(each) === plain(name));
}

/** The name of a date's month, or of a month number. Any other number comes back as it is. */
export function nameMonth(value: unknown, short?: unknown, lowerCase?: unknown) {
  const month = isWholeNumber(value) ? Number(value) : readDay(value).getMonth() + 1;
  if (!(month >= 1 && month <= 12)) {
    logger.debug(`utils.monthName(): invalid month number + '${value}'`);
    return value;
  }
  const isShort = looselyEqual(short, true) || short === "MMM";
  const name = monthName(month, storySettings.configMap.lang, isShort);
  return looselyEqual(lowerCase, true) ? String(name).toLowerCase() : name;
}

/** The weekday of a date in the story's language; an empty text if there is none. */
export function dayName(value: unknown) {
  const date = isWholeNumber(value) ? undefined : readDay(value);
  if (!date || !isValidDate(date)) {
    logger.verbose(`utils.dayName(): invalid date + '${value}'`);
    return "";
  }
  const { lang } = storySettings.configMap;
  if (!weekDays[lang]) logger.verbose(`utils.dayName(): weekdays names are not available for ${lang}`);
  return weekDays[lang]?.[date.getDay()] ?? "";
}
