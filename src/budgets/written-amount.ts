/**
 * An amount with decimals, also "$.50". With a third digit after it, the last mark would stand between thousands, behind
 * a letter it is part of the currency, and in "99,90 €." it ends a sentence.
 */
export const decimalAmount = /^(|\D*\p{Sc}|.*[\d\s])([.,٫])(\d{0,2})\D*$/u;

export const digitsOf = (text: string) => text.replace(/\D/g, "");

/** Arabic, Persian and Japanese keyboards write digits of their own: the last four bits of each are its value. */
export const withPlainDigits = (text: string) =>
  text.replace(/[٠-٩۰-۹０-９]/g, (digit) => String(digit.charCodeAt(0) & 15));

/** Reads an amount in any currency, with any marks: "CHF 1'234.50", "1 234,50 kr", "₹1,00,000". */
export function readWrittenAmount(text: string, allowsDecimals = true) {
  const [, whole = text, , decimals = ""] = (allowsDecimals && decimalAmount.exec(text)) || [];
  return Number(`0${digitsOf(whole)}.${decimals}`);
}
