import { escapeText, readOwn, settings, storySettings, texts } from "#core";
import { type AmountFormat, amountFormat, withDecimals, withoutDecimals } from "./amount-format";
import { leadingNumber, readAmount, toNumber, writtenCurrency } from "./numbers";
import { looselyEqual, toText, withoutRoundingError } from "./operators";

/**
 * In right-to-left languages the minus of an amount would move behind the digits. An invisible mark keeps it in front, as
 * `Intl.NumberFormat` does. It stands before a currency sign that the minus follows, so that this stays in front too. With
 * a currency in Hebrew or Arabic letters, another mark says that the whole amount is still read from the right. Texts of
 * the server get their marks only when they are written to the page.
 */
function markMinus(amount: string) {
  if (!storySettings.isRtl()) return amount;
  const start = /[\p{Script=Hebrew}\p{Script=Arabic}]/u.test(amount) ? "\u200f" : "";
  const marked = amount.replace(/(\p{Sc}(<[^<>]*>)*)?[-−](?![^<]*>)/u, "\u200e$&");
  return marked === amount ? amount : start + marked;
}

interface AmountParts {
  minus: string;
  /** The whole part with its separators. */
  number: string;
  dot: string;
  decimals: string;
  currency: string;
}

/** Without a format, an amount is a plain number, with decimals only if it has any. */
function plainParts(amount: number): AmountParts {
  const [whole = "", decimals = ""] = Math.abs(amount).toFixed(2).split(".");
  const isWhole = decimals === "00";
  const minus = Number(amount.toFixed(2)) < 0 ? "-" : "";
  return { minus, number: whole, dot: isWhole ? "" : ".", decimals: isWhole ? "" : decimals, currency: "" };
}

function formattedParts(amount: number, currency: string, format: AmountFormat): AmountParts {
  const rounded = Number(withoutRoundingError(amount)).toFixed(format.decimals);
  const [digits = "", decimals = ""] = rounded.replace("-", "").split(".");
  const minus = Number(rounded) < 0 && !format.isAbsolute ? "-" : "";
  return { minus, number: groupDigits(digits, format), dot: format.dot, decimals, currency };
}

/** Inserts the separators of the format. If there are more digits, its last group is repeated. */
function groupDigits(digits: string, { groups }: AmountFormat) {
  let rest = digits;
  let grouped = "";
  let [group] = groups;
  for (let next = 1; group?.size && rest.length > group.size; next++) {
    grouped = group.mark + rest.slice(-group.size) + grouped;
    rest = rest.slice(0, -group.size);
    group = groups[next] ?? group;
  }
  return rest + grouped;
}

/** The word for a currency, which hosts can translate. Without a word, its symbol is read aloud. */
function spokenCurrency(currency: string, isPlural: boolean) {
  const label = readOwn(storySettings.currencySymbolLabel, currency);
  if (!label) return label ?? currency;
  const word = isPlural ? `${label}s` : label;
  return texts.getText(`currency_${word}`, word);
}

/** How an amount is read aloud: "minus 12.50 dollars". */
function spokenAmount({ minus, number, dot, decimals, currency }: AmountParts) {
  const amount = number + dot + decimals;
  const sign = minus && `${texts.getText("accessibilityMinus")} `;
  return `${sign}${amount} ${spokenCurrency(currency, amount > "1")}`.trim();
}

const span = (name: string, text: string) => `<span class='quorv-${name}'>${text}</span>`;

/** Returns strings. They are sanitised when they are written to the page. */
function withMarkup({ minus, number, dot, decimals, currency }: AmountParts): AmountParts {
  return {
    minus: span("minus-sign", minus),
    number: span("int-num", number),
    dot: span("decimals-dot", dot),
    decimals: span("decimals", decimals),
    currency: span("currency", currency),
  };
}

const plainOrder = amountFormat("#");

/** Yen and won, for example, have none. Only codes such as "JPY" are known to the browser. */
function hasCents(currency: string) {
  if (!/^[A-Z]{3}$/.test(currency)) return !/[¥￥円₩원₫]/.test(currency);
  const format = new Intl.NumberFormat("en", { style: "currency", currency });
  return format.resolvedOptions().maximumFractionDigits !== 0;
}

/**
 * "#,###.00" only says how exact an amount is. Once the project has set its own format, that says how the amount is
 * written: as "1.234,50 €" in Germany. If it has no decimals, they are added where the currency has any.
 */
function inProjectStyle(format: string, currency = "") {
  const own = storySettings.configMap.amountFormat.replace("+", "");
  const [isPlain, decimals] = /^[#,]+(\.00)?$/.exec(format) ?? [];
  if (!isPlain || settings.isDefault("amountFormat") || !own.includes("#")) return format;
  if (!decimals) return withoutDecimals(own);
  return hasCents(currency) ? withDecimals(own) : own;
}

/**
 * Formats an amount for the customer: as text, or as markup in which each part can be styled and screen readers read
 * the whole. Without a currency or format, those of the story are used, but "€45.00" stays in euros. A text that is no
 * number is returned unchanged.
 */
export function formatAmount(amount: unknown, currency?: string | null, format?: string | null) {
  if (amount == null) return null;
  const value = readAmount(amount);
  if (!Number.isFinite(value)) return toText(amount);

  const story = storySettings.configMap;
  const usesDefault = looselyEqual(story.useProjectDefaultCurrency, true);
  const givenCurrency = usesDefault ? story.currencySymbol : (currency ?? story.currencySymbol);
  const shownCurrency = toText(writtenCurrency(amount) ?? givenCurrency);
  const written = format == null ? story.amountFormat : inProjectStyle(format, shownCurrency);
  const order = written === "" ? plainOrder : amountFormat(written);
  const parts = written === "" ? plainParts(value) : formattedParts(value, shownCurrency, order);

  const isMarkup = String(story.supportHtmlTagInProcessor) === "true";
  const { minus, number, dot, decimals, currency: symbol } = isMarkup ? withMarkup(parts) : parts;
  let text = "";
  for (const part of storySettings.isRtl() ? order.rightToLeft : order.leftToRight) {
    if (part === "-") text += minus;
    else if (part === "@") text += symbol;
    else if (part === "#") text += number + dot + decimals;
    else text += part;
  }
  text = markMinus(text);
  if (!isMarkup) return text;
  return `<span class='quorv-amount' role='text' aria-label='${escapeText(spokenAmount(parts))}'>${text}</span>`;
}

/** The number of an amount for an axis: "10.000" where the project writes "10.000,00 €". */
export function formatAxisAmount(amount: number) {
  const format = inProjectStyle(Number.isInteger(amount) ? "#,###" : "#,###.00");
  const { minus, number, dot, decimals } = formattedParts(amount, "", amountFormat(format));
  return minus + number + dot + decimals;
}

/** Runs a step in which amounts are formatted as plain text: hosts need them without markup. */
export function withoutMarkup<Result>(step: () => Result) {
  const settings = storySettings.configMap;
  const usesMarkup = settings.supportHtmlTagInProcessor;
  settings.supportHtmlTagInProcessor = false;
  try {
    return step();
  } finally {
    settings.supportHtmlTagInProcessor = usesMarkup;
  }
}

const thousands = amountFormat("#,###");

/** Groups the digits of a number by thousands, but not its decimals. */
export const numberWithCommas = (value: unknown) =>
  toText(value).replace(/\d+/, (whole) => groupDigits(whole, thousands));

/** The amount without its fraction, always as "$1,234". */
export function formatAmountInteger(amount: unknown, currency?: string | null) {
  const value = Math.trunc(leadingNumber(String(amount)));
  if (!Number.isFinite(value)) return amount ?? null;
  const symbol = toText(writtenCurrency(amount) ?? currency ?? storySettings.configMap.currencySymbol);
  return markMinus(`${value < 0 ? "-" : ""}${symbol}${numberWithCommas(Math.abs(value))}`);
}

/** 0.125 gives "13%". An amount of money, and anything that is no number, gives an empty text. */
export function formatPercent(fraction: unknown) {
  const percent = round(withoutRoundingError(leadingNumber(String(fraction)) * 100));
  return Number.isFinite(percent) && !writtenCurrency(fraction) ? markMinus(`${percent}%`) : "";
}

/** The nearest whole number, halves upward. */
export const round = (value: unknown) => Math.round(leadingNumber(String(value)));

export function abs(value: unknown) {
  if (value == null) return null;
  return Math.abs(toNumber(typeof value === "string" ? value.replace("-", "") : value));
}

/** Rounds to some decimals; a missing value counts as 0. */
export function toFixed(value: unknown, decimals: number) {
  return value == null || looselyEqual(value, "undefined") ? 0 : Number(readAmount(value).toFixed(decimals));
}
