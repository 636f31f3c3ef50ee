import { dayNumber, displayedText, monthNumber, parseEmoji, readDate, yearNumber } from "#core";
import { convertTableToObject } from "#processing";
import type { CardBlock, CardSettings } from "./card-context";
import type { TeaserBlock, TeaserOption } from "./records";

type Complete = (block: TeaserBlock, settings: CardSettings) => Partial<CardBlock>;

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
const picture: Complete = ({ blockId, directory, fileType }, { places, pictures }) => {
  const usual = pictures[blockId];
  // The server says "undefined" for an ending that it does not know.
  const isKnown = fileType && fileType !== "undefined";
  return {
    baseUrl: places.baseUrl,
    assetDirectory: directory || usual?.defaultAssetDirectory,
    extension: isKnown ? fileType : usual?.defaultAssetExtension,
  };
};

/** What blocks of a type need beyond what the server says. */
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
      transactionData: convertTableToObject(block)[0],
    }),
  ],
]);

/** Month and day as two digits. The number of a month has no day. */
function dateOf({ date }: TeaserBlock, dateFormat?: string): Partial<CardBlock> {
  if (date === undefined || date === null) return {};
  const text = String(date).trim();
  const isMonth = /^\d{1,2}$/.test(text);
  return {
    month: monthNumber(text),
    day: isMonth ? undefined : dayNumber(text, "DD"),
    year: dateFormat === "dd/mm/yy" ? yearNumber(text, true) : undefined,
  };
}

/** A copy of a block with everything that its layout draws. */
export function completeBlock(block: TeaserBlock, settings: CardSettings): CardBlock {
  const completed = {
    ...block,
    ...dateOf(block, settings.dateFormat),
    ...completions.get(block.type)?.(block, settings),
  };
  return block.blockId === "icon" ? { ...completed, absUrl: block.url || "welcome" } : completed;
}
