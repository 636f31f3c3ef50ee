import { SharedLimit } from "./shared-limit";

/** An escaped character or a set such as "[a-z]". Each matches one letter of the text. */
const oneLetter = /\\.|\[(?:\\.|[^\]\\])*\]/gs;
/** A group that contains no other group, and whether it is repeated. */
const innerGroup = /\((?:\?(?:[:=!]|<[=!]|<\w+>))?([^()]*)\)(?=([*+{])?)/;
const repetitionOrChoice = /[*+?|]|\{\d*,/;

/**
 * Browsers try all ways in which a pattern may match. With "(a+)+" each letter doubles them, and a text of 30 letters
 * keeps a phone busy for a minute: a group that is repeated may hold no repetition or choice itself.
 */
function isFast(pattern: string) {
  let rest = pattern.replace(oneLetter, "x");
  for (let group = innerGroup.exec(rest); group; group = innerGroup.exec(rest)) {
    const [whole, content = "", repetition] = group;
    const isOpen = repetitionOrChoice.test(content);
    if (isOpen && repetition) return false;
    rest = rest.replace(whole, isOpen ? "x+" : "x");
  }
  return true;
}

const count = (text: string, part: RegExp) => text.match(part)?.length ?? 0;

/**
 * In how many ways a pattern may match: ".*.*=" can begin at every letter, and each repetition can end at every later
 * one.
 */
function countWays(pattern: string, length: number) {
  const plain = pattern.replace(oneLetter, "x");
  return length ** (1 + count(plain, /[*+]|\{\d*,/g)) * 2 ** count(plain, /[?|]/g);
}

const maxPatternLength = 1000;
const maxWays = 1e8;

/** In milliseconds. The patterns of most stories take less than one. */
const searchTime = new SharedLimit(200);

/** Wraps a method that searches for a pattern, so that it throws if the search could take too long. */
export const guardPattern = (search: (pattern: unknown) => unknown) =>
  function (this: unknown, pattern: unknown) {
    const written = String(pattern);
    if (written.length > maxPatternLength) {
      throw new Error(`The pattern '${written.slice(0, 20)}…' is longer than ${maxPatternLength} letters`);
    }
    if (!isFast(written)) {
      throw new Error(
        `The pattern '${pattern}' repeats a group that itself contains a repetition or a choice`,
      );
    }
    if (countWays(written, String(this).length) > maxWays) {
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
