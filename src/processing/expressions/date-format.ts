import {
  formatAccessibleDate,
  html,
  isTimestamp,
  monthNames,
  ordinalDay,
  readDate,
  storySettings,
  twoDigits,
  weekDays,
} from "#core";
import { isValidDate, isWholeNumber } from "./dates";
import { toText } from "./operators";

type FormatDate = (date: Date) => string;

/** Languages without names of months get the English ones. */
function monthOf(date: Date, form: "" | "-short" = "") {
  const names = monthNames[storySettings.configMap.lang + form] ?? monthNames[`en${form}`];
  return names?.[date.getMonth()] ?? "";
}

const fullMonth: FormatDate = (date) => monthOf(date);
const shortMonth: FormatDate = (date) => monthOf(date, "-short");
const year: FormatDate = (date) => String(date.getFullYear());

/** The tokens of date formats. If several match at the same character, the first in this order is used. */
const tokens = new Map<string, FormatDate>(
  Object.entries({
    Cdd: (date) => ordinalDay(date.getDate()).toUpperCase(),
    CMMM: (date) => shortMonth(date).toUpperCase(),
    CM: (date) => shortMonth(date).toUpperCase(),
    Cm: (date) => fullMonth(date).toUpperCase(),
    dd: (date) => ordinalDay(date.getDate()),
    DD: (date) => twoDigits(date.getDate()),
    d: (date) => String(date.getDate()),
    mmmm: (date) => shortMonth(date).toLowerCase(),
    mmm: fullMonth,
    MMMMM: fullMonth,
    MMMM: fullMonth,
    MMM: shortMonth,
    mm: (date) => String(date.getMonth() + 1),
    MM: (date) => twoDigits(date.getMonth() + 1),
    m: fullMonth,
    M: shortMonth,
    YYYY: year,
    yyyy: year,
    yy: (date) => year(date).slice(2),
    YY: year,
    y: year,
    weekday: (date) => (weekDays[storySettings.configMap.lang] ?? weekDays.en)?.[date.getDay()] ?? "",
  }),
);

const anyToken = new RegExp(`(${[...tokens.keys()].join("|")})`);

/** The tokens and literal texts of each format that was used. */
const formats = new Map<string, (FormatDate | string)[]>();

function formatWith(date: Date, format: string) {
  let pieces = formats.get(format);
  if (!pieces) {
    pieces = format.split(anyToken).map((piece) => tokens.get(piece) ?? piece);
    formats.set(format, pieces);
  }
  let text = "";
  for (const piece of pieces) text += typeof piece === "string" ? piece : piece(date);
  return text;
}

/** The value of one token of a format, such as "MMM" or "dd". */
export const dateFormatToDate = (token: string, date: Date) => tokens.get(token)?.(date);

/** A month number means the first day of that month. */
const readMonthOrDate = (text: string) =>
  isWholeNumber(text) && !isTimestamp(text) ? new Date(1900, Number(text) - 1, 1) : readDate(text);

/**
 * Writes a date for the customer; `accessible` adds the words that a screen reader says instead. A text that is
 * no date stays as it is, and a missing one gives nothing.
 */
export function formatDate(value: unknown, format?: string | null, accessible?: unknown) {
  if (value == null || value === "") return null;
  const text = String(value);
  const date = readMonthOrDate(text);
  if (!isValidDate(date)) return toText(value);
  const chosen = format ?? storySettings.configMap.dateFormat;
  const written = formatWith(date, chosen);
  return accessible ? createAccessibleDateText(written, text, chosen) : written;
}

/** A date as markup: it shows "03/05/2021", and screen readers read "March 5th 2021". */
export function createAccessibleDateText(written: string, text: string, format: string) {
  // Only English days have an ending such as "th", and only Hebrew has its own form for a whole date.
  const day = storySettings.configMap.lang === "en" ? "dd" : "d";
  const spokenFormat = format
    .replace(/m+|M+/g, "m")
    .replaceAll("DD", day)
    .replace(/[/\\]|[.-](?=\w)/g, " ");
  if (spokenFormat === format) return written;
  const isWholeDate = ["d", "m", "y"].every((part) => format.toLowerCase().includes(part));
  const spoken =
    (isWholeDate && formatAccessibleDate(text)) || formatWith(readMonthOrDate(text), spokenFormat);
  return `${html`<span class='quorv-accessibility-wrapper' role='text'><span class='quorv-accessibility-no-read' aria-hidden='true'>${written}</span><span class='quorv-accessibility-read'>${spoken}</span></span>`}`;
}
