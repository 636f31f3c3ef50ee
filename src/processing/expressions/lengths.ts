import { SharedLimit } from "./shared-limit";

/** No customer reads a longer text, and a phone runs out of memory soon. */
const mostLetters = 100_000;
const lettersOfStory = new SharedLimit(50 * mostLetters);
/** Thousands of payments may each get a text. Only those that are longer count for the whole story. */
const fewLetters = 1000;

/** Called with the letters of a text or list that an operation is about to make. Fails if they are too many. */
export function useLetters(letters: number, operation: string) {
  if (letters <= fewLetters) return;
  if (letters > mostLetters || !lettersOfStory.allows(letters)) {
    throw new Error(`The text would be too long after ${operation}`);
  }
  lettersOfStory.use(letters);
}

/** The letters of a value as a text. A list may hold another many times over, so counting ends where it is too long. */
export function countLetters(value: unknown): number {
  if (!Array.isArray(value)) return String(value ?? "").length;
  let letters = 0;
  for (const entry of value) {
    letters += 1 + countLetters(entry);
    if (letters > mostLetters) break;
  }
  return letters;
}

/** In a replacement "$&" and the like insert parts of the text. */
const countInserted = (text: string, replacement: unknown) =>
  countLetters(replacement) * (String(replacement).includes("$") ? text.length + 1 : 1);

/** The operations that make texts and lists longer, each with the greatest length of what it makes. */
// biome-ignore lint/suspicious/noExplicitAny: they are found on texts and lists, with arguments from story texts
const lengthAfter = new Map<string, (value: any, ...args: any[]) => number>([
  ["concat", (...parts) => countLetters(parts)],
  ["flat", countLetters],
  ["join", (list, separator) => countLetters(list) + list.length * countLetters(separator)],
  ["padEnd", (_text, length) => Number(length)],
  ["padStart", (_text, length) => Number(length)],
  ["repeat", (text, count) => text.length * Number(count)],
  ["replace", (text, _part, replacement) => text.length + countInserted(text, replacement)],
  [
    "replaceAll",
    (text, part, replacement) => text.length + text.split(part).length * countInserted(text, replacement),
  ],
]);

/** An operation on a text or list, as long as its result stays short. */
export function guardLength(name: string, operation: (...args: unknown[]) => unknown) {
  const count = lengthAfter.get(name);
  if (!count) return operation;
  return function (this: unknown, ...args: unknown[]) {
    useLetters(count(this, ...args) || 0, `${name}()`);
    return operation.apply(this, args);
  };
}
