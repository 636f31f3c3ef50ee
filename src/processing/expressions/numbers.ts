/** Banks send "1,234.50" as well as 1234.5. */
const withoutCommas = (text: string) => text.replaceAll(",", "");

/** Converts like JavaScript, but also allows commas between thousands. */
export const toNumber = (value: unknown) => Number(typeof value === "string" ? withoutCommas(value) : value);

/** The number at the start of a text, or NaN: "1,234.50 net" begins with 1234.5. */
export const leadingNumber = (text: string) => Number.parseFloat(withoutCommas(text));

/** Commas only between groups of digits: "12,50" may mean twelve and a half. */
const digits = /(?:\d+|\d{1,3}(?:,\d{2,3})*,\d{3})(?:\.\d+)?/.source;
const currency = /\s*(?:\p{Sc}|[A-Z]{3})?\s*/u.source;
const writtenAmount = new RegExp(`^\\s*(-?)${currency}(-?${digits})${currency}$`, "u");

/** An amount of a server as a number, also if it is a text such as "$1,200.50". Anything else gives NaN. */
export function readWrittenAmount(amount: unknown) {
  if (typeof amount === "number") return amount;
  const [, minus, number] = writtenAmount.exec(String(amount)) ?? [];
  return number === undefined ? Number.NaN : toNumber(minus + number);
}

/** An amount as a number. An empty text, and anything that is no number, gives NaN. */
export function readAmount(amount: unknown) {
  if (typeof amount === "number") return amount;
  const text = String(amount);
  return text.trim() ? toNumber(text) : Number.NaN;
}
