import { storySettings } from "#core";

/** Marks of the text direction, which amounts have in Hebrew. */
const invisibleMarks = /\p{Cf}/gu;
/** A comma between groups of digits. The one in "12,50" stays, since it may mean twelve and a half. */
const separator = /,(?=\d{3}(?!\d)|\d\d,)/g;
const currencySign = /^(\s*-?)\s*\p{Sc}\s*(?=-?\.?\d)|(\d)\s*\p{Sc}\s*$/u;

/** Banks send "1,234.50" and "$1,234.50" as well as 1234.5. */
const plainNumber = (text: string) =>
  text.replace(invisibleMarks, "").replace(separator, "").replace(currencySign, "$1$2");

/** Converts like JavaScript, but also reads amounts with commas and a currency sign. */
export const toNumber = (value: unknown) => Number(typeof value === "string" ? plainNumber(value) : value);

const decimalComma = /^\s*[+-]?[\d.]*,\d/;

/** The number at the start of a text, or NaN: "1,234.50 net" begins with 1234.5, but "12,50" not with 12. */
export function leadingNumber(text: string) {
  const plain = plainNumber(text);
  return decimalComma.test(plain) ? Number.NaN : Number.parseFloat(plain);
}

/** The currency sign that an amount brings, as "€45.00" and "45 €" do. */
export const writtenCurrency = (amount: unknown) => /^\P{L}*?(\p{Sc})/u.exec(String(amount))?.[1];

/** The leading number of a text, for results in the currency of the story: "€45.00" gives NaN, since it is not $45. */
export function numberInOwnCurrency(text: string) {
  const { currencySymbol } = storySettings.configMap;
  return (writtenCurrency(text) ?? currencySymbol) === currencySymbol ? leadingNumber(text) : Number.NaN;
}

/** An amount as a number. An empty text, and anything that is no number, gives NaN. */
export function readAmount(amount: unknown) {
  if (typeof amount === "number") return amount;
  const text = String(amount);
  return text.trim() ? toNumber(text) : Number.NaN;
}
