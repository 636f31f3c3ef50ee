/** Banks send "1,234.50" as well as 1234.5. */
const withoutCommas = (text: string) => text.replaceAll(",", "");

/** Converts like JavaScript, but also allows commas between thousands. */
export const toNumber = (value: unknown) => Number(typeof value === "string" ? withoutCommas(value) : value);

/** The number at the start of a text, or NaN: "1,234.50 net" begins with 1234.5. */
export const leadingNumber = (text: string) => Number.parseFloat(withoutCommas(text));

/** An amount as a number. An empty text, and anything that is no number, gives NaN. */
export function readAmount(amount: unknown) {
  if (typeof amount === "number") return amount;
  const text = String(amount);
  return text.trim() ? toNumber(text) : Number.NaN;
}
