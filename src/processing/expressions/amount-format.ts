/** An amount format such as "@###,###.00", after parsing. */
export interface AmountFormat {
  decimals: number;
  /** The character between the whole part and the decimals. */
  dot: string;
  /** The groups of digits in the whole part, from the right, each with the separator before it. */
  groups: { mark: string; size: number }[];
  /** Amounts are written without a sign. */
  isAbsolute: boolean;
  /** The order of the parts: "-" the sign, "@" the currency, "#" the number; other characters are copied. */
  leftToRight: string[];
  rightToLeft: string[];
}

const groupsOf = (pattern: string) =>
  [...pattern.matchAll(/([,./'’\s])([^,./'’\s]*)/g)]
    .map(([, mark = "", digits = ""]) => ({ mark, size: digits.length }))
    .reverse();

/**
 * Splits the pattern of the number, which ends with the last "#" or "0". Decimals are written as zeros: "#,###.00". Some
 * hosts write "#,###.##", as other libraries do. Then a point or comma that occurs once is the decimal mark if there is
 * another mark before it, or fewer than three digits after it.
 */
function splitPattern(format: string) {
  const [pattern = ""] = /#(.*[#0])?/s.exec(format) ?? [];
  const [, whole = pattern, dot = "", digits = ""] = /^(.*)([^#0])([#0]+)$/s.exec(pattern) ?? [];
  const occursOnce = /[.,]/.test(dot) && !whole.includes(dot);
  const hasDecimals = /^0*$/.test(digits) || (occursOnce && (/[^#0]/.test(whole) || digits.length < 3));
  return hasDecimals
    ? { pattern, whole, dot, decimals: digits.length }
    : { pattern, whole: pattern, dot: "", decimals: 0 };
}

/** The same format for whole amounts. */
export function withoutDecimals(format: string) {
  const { pattern, whole } = splitPattern(format);
  return format.replace(pattern, whole);
}

/** The same format with two decimals, unless it has decimals. After "#.###" and "# ###" they follow a comma. */
export function withDecimals(format: string) {
  const { pattern, whole, decimals } = splitPattern(format);
  return decimals > 0 ? format : format.replace(pattern, `${whole}${/[.\s]/.test(whole) ? "," : "."}00`);
}

function readFormat(format: string): AmountFormat {
  const { pattern, whole, dot, decimals } = splitPattern(format);
  if (!pattern) throw new Error(`Amount format without "#": '${format}'`);

  const written = format.replace(pattern, "#").replace("+", "");
  const order = written.includes("@") ? written : "@#";
  const arrange = (signed: string) => [...(order.includes("-") ? order : order.replace("@", signed))];
  return {
    decimals,
    dot,
    groups: groupsOf(whole),
    isAbsolute: format.includes("+"),
    leftToRight: arrange("-@"),
    rightToLeft: arrange("@-"),
  };
}

const formats = new Map<string, AmountFormat>();

export function amountFormat(format: string) {
  let known = formats.get(format);
  if (!known) {
    known = readFormat(format);
    formats.set(format, known);
  }
  return known;
}
