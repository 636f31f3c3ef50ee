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
  [...pattern.matchAll(/([,./ ])([^,./ ]*)/g)]
    .map(([, mark = "", digits = ""]) => ({ mark, size: digits.length }))
    .reverse();

function readFormat(format: string): AmountFormat {
  const [pattern] = /#(.*[#0])?/s.exec(format) ?? [];
  if (pattern === undefined) throw new Error(`Amount format without "#": '${format}'`);
  const [, whole = "", dot = "", zeros = ""] = /^(.*?)(?:([^#0])(0+))?$/s.exec(pattern) ?? [];

  const written = format.replace(pattern, "#").replace("+", "");
  const order = written.includes("@") ? written : "@#";
  const arrange = (signed: string) => [...(order.includes("-") ? order : order.replace("@", signed))];
  return {
    decimals: zeros.length,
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
