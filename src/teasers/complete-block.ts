import {
  dayNumber,
  displayedText,
  formatAccessibleDate,
  isGiven,
  isPlainMap,
  isTimestamp,
  listOf,
  monthName,
  monthNumber,
  ordinalDay,
  type PlainMap,
  parseEmoji,
  readDate,
  readFlag,
  storySettings,
  yearNumber,
} from "#core";
import { readAmount, readText } from "#processing";
import type { CardBlock, CardSettings } from "./card-context";
import type { TeaserBlock, TeaserOption } from "./records";
import { readTransactions } from "./transaction-table";

type Complete = (block: TeaserBlock, settings: CardSettings) => Partial<CardBlock>;

/** Layouts show these fields as texts. Some servers send numbers, or a text for each language. */
const writtenFields = "text txt text2 answerTxt url alt centerText budgetCategoryName".split(" ");
const flags = "active selected highlight hideImage indicatorDisplay".split(" ");
const lists =
  "options series slices categories highlightedCategories actionableSrc highlightedSrc markedRange".split(
    " ",
  );

function withFlags(given: object): PlainMap {
  const read = { ...given } as PlainMap;
  for (const field of flags) if (field in read) read[field] = readFlag(read[field]);
  return read;
}

/** A copy of a block or an option in which each of these fields has its type or is absent. */
function readFields<T extends object>(given: T): T {
  const read = withFlags(given);
  for (const field of lists) if (field in read) read[field] = listOf(read[field]);
  for (const field of writtenFields) {
    if (field in read) read[field] = isGiven(read[field]) ? String(readText(read[field]) ?? "") : undefined;
  }
  return read as T;
}

const inLanguage = (fields: PlainMap): PlainMap =>
  Object.fromEntries(Object.entries(fields).map(([name, value]) => [name, readText(value)]));

/** Some servers send the amounts of a chart as texts, such as "3,359". */
function readPoint(point: unknown): unknown {
  if (Array.isArray(point)) return point.map(readPoint);
  // A missing point keeps its place.
  if (point == null || point === "") return { value: null };
  if (!isPlainMap(point)) return point;
  const read = withFlags(inLanguage(point));
  // Without a formatted amount the text of the server is shown.
  if (typeof read.value === "string") read.label ??= read.value;
  for (const field of ["value", "indicator"]) {
    if (typeof read[field] !== "string") continue;
    const amount = readAmount(read[field]);
    read[field] = Number.isNaN(amount) ? null : amount;
  }
  return read;
}

/** The name of a month on the axis. In lines it also has a date, by which points find their month. */
function readCategory(category: unknown, isLine: boolean) {
  if (!isPlainMap(category)) return category;
  return isLine ? inLanguage(category) : (readText(category.label ?? category) ?? "");
}

/** A copy of a block in which a chart can read its amounts and names. */
function withChart(block: TeaserBlock): TeaserBlock {
  const read = { ...block };
  if (block.series) read.series = readPoint(block.series);
  if (block.slices) {
    const slices = (block.slices as unknown[]).filter(isPlainMap);
    read.slices = slices.map((slice) => readPoint({ value: null, ...slice }));
  }
  if (Array.isArray(block.categories)) {
    read.categories = block.categories.map((entry) => readCategory(entry, block.type === "line-chart"));
  }
  return read;
}

function showEmoji(text: unknown) {
  const written = String(text ?? "");
  return written.includes("{{Emoji") ? parseEmoji(written) : written;
}

const withEmoji = (option: TeaserOption): TeaserOption =>
  option.text ? { ...option, text: showEmoji(option.text) } : option;

const text: Complete = (block) => {
  const written = showEmoji(block.txt ?? block.text);
  return { text: written, ariaLabel: displayedText(written), isDate: isDate(written) };
};

const isDate = (text: string) => !Number.isNaN(readDate(text).getTime());

/** Where the picture of a block comes from. */
const picture: Complete = ({ blockId, directory, fileType }, { urls, pictures }) => {
  const defaultPicture = pictures[blockId];
  // The server sends "undefined" if it does not know the file ending.
  const isKnown = fileType && fileType !== "undefined";
  return {
    baseUrl: urls.baseUrl,
    assetDirectory: directory || defaultPicture?.defaultAssetDirectory,
    extension: isKnown ? fileType : defaultPicture?.defaultAssetExtension,
  };
};

/** The fields that each type of block needs in addition to the server's data. */
const completions = new Map<string | undefined, Complete>([
  ["text", text],
  ["txt", text],
  [
    "image",
    (block, settings) => ({ ...picture(block, settings), isAbsoluteURL: /^http/.test(block.url ?? "") }),
  ],
  [
    "entity-selector",
    (block, settings) => ({ ...picture(block, settings), displayedOptions: block.options?.slice(0, 3) }),
  ],
  ["buttons", ({ options }) => ({ options: options?.map(withEmoji) })],
  [
    "tranList",
    (block, settings) => ({
      ...picture(block, settings),
      transactionData: readTransactions({ ...block, rows: block.rows?.slice(0, 1) })[0],
    }),
  ],
]);

/** A date as it is read aloud: "May 18th". The number of a month has no day. */
function describeDate(text: string, isMonth: boolean) {
  const { lang } = storySettings.configMap;
  const [month, day] = [monthName(text, lang), dayNumber(text)];
  if (isMonth || typeof day === "string" || !month) return String(month ?? text);
  return formatAccessibleDate(text) ?? (lang === "en" ? `${month} ${ordinalDay(day)}` : `${day} ${month}`);
}

/** Month and day as two digits. The number of a month has no day. */
function dateOf({ date }: TeaserBlock, dateFormat?: string): Partial<CardBlock> {
  if (!isGiven(date) || typeof date === "object") return {};
  const text = isTimestamp(date) ? new Date(Number(date)).toLocaleDateString("en-US") : String(date).trim();
  const isMonth = /^\d{1,2}$/.test(text);
  return {
    month: monthNumber(text),
    day: isMonth ? undefined : dayNumber(text, "DD"),
    spokenDate: describeDate(text, isMonth),
    year: dateFormat === "dd/mm/yy" ? yearNumber(text, true) : undefined,
  };
}

/** The rows of a table as lists. Some servers send maps from column to cell, or a single row without a list around it. */
function readRows(table: TeaserBlock): unknown[][] {
  const [list, cols] = [listOf(table.rows), table.cols ?? []];
  const isOneRow =
    list.length > 0 && list.length === cols.length && list.every((cell) => Object(cell) !== cell);
  return (isOneRow ? [list] : list).flatMap((row) => {
    if (Array.isArray(row)) return [row];
    return isPlainMap(row) ? [cols.map((name) => row[name])] : [];
  });
}

/** A copy of a block with all data for its layout. */
export function completeBlock(given: TeaserBlock, settings: CardSettings): CardBlock {
  const block = withChart(readFields(given));
  if (block.options) block.options = block.options.filter(isPlainMap).map(readFields);
  if (block.rows) block.rows = readRows(block);
  const isText = "text" in block || "txt" in block;
  const complete = completions.get(block.type) ?? (isText ? text : undefined);
  const completed = { ...block, ...dateOf(block, settings.dateFormat), ...complete?.(block, settings) };
  return block.blockId === "icon" ? { ...completed, absUrl: block.url || "welcome" } : completed;
}
