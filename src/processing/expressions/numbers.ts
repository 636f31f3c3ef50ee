/** Banks write "1,234.50" as well as 1234.5. */
const withoutCommas = (text: string) => text.replaceAll(",", "");

/** Converts as the platform does, and reads the commas between thousands too. */
export const toNumber = (value: unknown) => Number(typeof value === "string" ? withoutCommas(value) : value);

/** The number with which a text begins, or NaN: "1,234.50 net" begins with 1234.5. */
export const leadingNumber = (text: string) => Number.parseFloat(withoutCommas(text));

/** An amount as a number. An empty text, and all that is no number, gives NaN. */
export function readAmount(amount: unknown) {
  if (typeof amount === "number") return amount;
  const text = String(amount);
  return text.trim() ? toNumber(text) : Number.NaN;
}
