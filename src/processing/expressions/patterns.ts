import { SharedLimit } from "./shared-limit";

/** A letter, a set such as "[a-z]", or the start or end of a group, and how often it is repeated. */
const anyPart =
  /(\\(?:k<\w+>|.)|\[(?:\\.|[^\]\\])*\]|\((?:\?(?:[:=!]|<[=!]|<\w+>))?|.)([*+?]|\{\d+,?\d*\})?\??/gs;

const longForms = new Map([
  ["*", "{0,}"],
  ["+", "{1,}"],
  ["?", "{0,1}"],
]);

/**
 * In how many ways a part can match that is repeated: it has `ways` for a single time, and the text has it at most
 * `longest` times in a row. "(a+)+" has twice as many with each letter, and 30 of them keep a phone busy for a minute.
 */
function repeat(ways: number, repetition: string, longest: number) {
  const [least = "", most = least] = (longForms.get(repetition) ?? repetition).slice(1, -1).split(",");
  const limit = Number(most || Number.POSITIVE_INFINITY);
  const lengths = Math.max(1, Math.min(limit, longest) - Number(least) + 1);
  return ways > 1 ? lengths * ways ** limit : lengths;
}

/** How many letters in a row a letter or set can match at most. */
function longestRun(letter: string, text: string) {
  // What a reference to a group matches is only known during the search.
  if (/^\\[\dk]/.test(letter)) return text.length;
  return Math.max(0, ...(text.match(new RegExp(`(?:${letter})+`, "g")) ?? []).map((run) => run.length));
}

/**
 * In how many ways a pattern can match at one place of the text: browsers try them all. Those of parts that follow each
 * other are multiplied, those of alternatives are added. Takes the parts from the list, up to the end of a group.
 */
function countWays(parts: RegExpMatchArray[], text: string): number {
  let [others, ways] = [0, 1];
  for (let next = parts.shift(); next; next = parts.shift()) {
    const [, part = "", repetition] = next;
    if (part === ")") return repetition ? repeat(others + ways, repetition, text.length) : others + ways;
    if (part === "|") [others, ways] = [others + ways, 1];
    else if (part.startsWith("(")) ways *= countWays(parts, text);
    else if (repetition) ways *= repeat(1, repetition, longestRun(part, text));
  }
  return others + ways;
}

const maxPatternLength = 1000;
const maxWays = 1e8;

/** In milliseconds. The patterns of most stories take less than one. */
const searchTime = new SharedLimit(200);

/** Wraps a method that searches for a pattern, so that it throws if the search could take too long. */
export const guardPattern = (search: (pattern: unknown) => unknown) =>
  function (this: unknown, pattern: unknown) {
    const [written, text] = [String(pattern), String(this)];
    if (written.length > maxPatternLength) {
      throw new Error(`The pattern '${written.slice(0, 20)}…' is longer than ${maxPatternLength} letters`);
    }
    // The first length of a repetition at the end always fits.
    const parts = [...written.replace(/[*+]$/, "").matchAll(anyPart)];
    const starts = /^\^[^|]*$/.test(written) ? 1 : text.length;
    const ways = starts * countWays(parts, text);
    if (ways === Number.POSITIVE_INFINITY) {
      throw new Error(
        `The pattern '${pattern}' repeats a group that itself contains a repetition or a choice`,
      );
    }
    if (ways > maxWays) {
      throw new Error(
        `The pattern '${pattern}' has too many repetitions or choices for a text of this length`,
      );
    }
    if (!searchTime.allows(1)) throw new Error(`The patterns before '${pattern}' took too long`);
    const start = performance.now();
    const found = search.call(this, pattern);
    searchTime.use(performance.now() - start);
    return found;
  };
