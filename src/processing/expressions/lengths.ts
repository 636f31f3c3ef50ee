import { SharedLimit } from "./shared-limit";

/** No customer reads a longer text, and a phone runs out of memory soon. */
const maxLetters = 100_000;
const storyLimit = new SharedLimit(50 * maxLetters);
/**
 * Thousands of payments may each have a short text. Only texts longer than this count towards the limit of the story.
 */
const uncountedLetters = 1000;

/** Called with the length of the text or list that an operation is about to make. Throws if it is too long. */
export function checkLength(letters: number, operation: string) {
  if (letters <= uncountedLetters) return;
  if (letters > maxLetters || !storyLimit.allows(letters)) {
    throw new Error(`The text would be too long after ${operation}`);
  }
  storyLimit.use(letters);
}

/**
 * The length of a value as a text. A list may contain another list many times, so counting stops when it is too long.
 */
export function countLetters(value: unknown): number {
  if (!Array.isArray(value)) return String(value ?? "").length;
  let letters = 0;
  for (const entry of value) {
    letters += 1 + countLetters(entry);
    if (letters > maxLetters) break;
  }
  return letters;
}

/** In a replacement, "$&" and similar signs insert parts of the text. */
const countInserted = (text: string, replacement: unknown) =>
  countLetters(replacement) * (String(replacement).includes("$") ? text.length + 1 : 1);

/** The methods that make texts and lists longer, each with the greatest length of its result. */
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

/** Wraps a method of texts or lists, so that it throws if its result would be too long. */
export function guardLength(name: string, operation: (...args: unknown[]) => unknown) {
  const count = lengthAfter.get(name);
  if (!count) return operation;
  return function (this: unknown, ...args: unknown[]) {
    checkLength(count(this, ...args) || 0, `${name}()`);
    return operation.apply(this, args);
  };
}
