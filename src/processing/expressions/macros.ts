const quoted = /'(?:[^'\\]|\\.)*'|"(?:[^"\\]|\\.)*"/.source;
/** Names, numbers and quoted texts of an expression. The word of a macro inside one of them does not start a macro. */
const words = new RegExp(`${quoted}|[\\w$.]+`, "g");
/** Special spaces and direction marks, which text editors insert by mistake. In quoted texts they are kept. */
const invisibleCharacters = new RegExp(
  `(${quoted})|[\\u00a0\\u2000-\\u200f\\u2028-\\u202f\\u205f-\\u206f\\u3000\\ufeff]`,
  "g",
);

/** What follows the word of a macro: a value without spaces, then named parts. */
const dateCall = /^\s+([\w.[\]()',]+)(?:\s+format='(.*)')?/;
const amountCall = /^\s+([\w.[\]()',/*+-]+)(?:\s+format='([#0,.+@’\s-]*)')?(?:\s+currency='(.*)')?/;
const stringCall = /^\s+([\w.[\]()',/*+-]+)(?:\s+maxLength='(.*)')?/;

interface Macro {
  before: string;
  after: string;
  parts: (string | undefined)[];
}

function findMacro(text: string, word: string, call: RegExp): Macro | undefined {
  for (const { 0: found, index = 0 } of text.matchAll(words)) {
    if (found !== word) continue;
    const rest = text.slice(index + word.length);
    const [whole, ...parts] = call.exec(rest) ?? [];
    if (whole !== undefined) return { before: text.slice(0, index), after: rest.slice(whole.length), parts };
  }
  return undefined;
}

/** The currency is an expression, but "R$", "F CFA" and, if the story has no value of that name, "CHF" are symbols. */
function currencyText(currency?: string) {
  if (currency === undefined) return "null";
  const text = currency.trim();
  if (/^(\p{L}{1,3}|\p{L}{1,2}\.\p{L})$/u.test(text)) return `${text} || "${text}"`;
  const isName = /^[a-z]\w*(\.\w+)*$/i.test(text);
  const isSymbol = !isName && /^[\p{L}\p{Sc}\s./]*$/u.test(text);
  return isSymbol ? `"${text}"` : text;
}

const quotedFormat = (format: string | undefined) => (format ? `'${format}'` : "null");

/** Replaces the macros of story authors by calls, such as "Amount total" into "utils.formatAmount(total, …)". */
export function rewriteMacros(written: string) {
  const text = written.replace(invisibleCharacters, (_found, kept = " ") => kept);
  const date = findMacro(text, "Date", dateCall);
  if (date) return `utils.formatDate(${date.parts[0]},${quotedFormat(date.parts[1])})`;

  let result = text;
  const amount = findMacro(result, "Amount", amountCall);
  if (amount) {
    const [value, format, currency] = amount.parts;
    const call = `utils.formatAmount(${value}, ${currencyText(currency)}, ${quotedFormat(format)})`;
    result = amount.before + call + amount.after;
  }
  // Emoji are replaced when the text is shown, so their token is kept.
  if (findMacro(result, "Emoji", /^\s+/)) return `'{{${result}}}'`;

  const shortText = findMacro(result, "String", stringCall);
  if (shortText) {
    const [value, maxLength] = shortText.parts;
    result = `${shortText.before}utils.limitString(${value},${maxLength || "null"})${shortText.after}`;
  }
  return result;
}
