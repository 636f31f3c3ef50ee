/** An escaped character or a set of them: one letter of the text, whatever it contains. */
const oneLetter = /\\.|\[(?:\\.|[^\]\\])*\]/gs;
/** A group without others in it, and whether it is repeated. */
const innerGroup = /\((?:\?(?:[:=!]|<[=!]|<\w+>))?([^()]*)\)(?=([*+{])?)/;
const repetitionOrChoice = /[*+?|]|\{\d*,/;

/**
 * Web views try all ways in which a pattern may fit. With "(a+)+" each letter doubles them, and a text of 30 letters
 * keeps a phone busy for a minute: a group that is repeated may hold no repetition or choice itself.
 */
function endsSoon(pattern: string) {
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

/** In how many ways a pattern may fit: ".*.*=" begins at every letter, and each repetition may end at every other. */
function countWays(pattern: string, length: number) {
  const plain = pattern.replace(oneLetter, "x");
  return length ** (1 + count(plain, /[*+]|\{\d*,/g)) * 2 ** count(plain, /[?|]/g);
}

const mostWays = 1e9;

/** An operation that searches for a pattern, for patterns that end soon. */
export const guardPattern = (search: (pattern: unknown) => unknown) =>
  function (this: unknown, pattern: unknown) {
    const written = String(pattern);
    if (!endsSoon(written)) {
      throw new Error(`The pattern '${pattern}' repeats a group that holds a repetition or a choice itself`);
    }
    if (countWays(written, String(this).length) > mostWays) {
      throw new Error(
        `The pattern '${pattern}' has too many repetitions or choices for a text of this length`,
      );
    }
    return search.call(this, pattern);
  };

/** No customer reads more, and a phone runs out of memory soon. */
const mostLetters = 100_000;

/** The greatest length that an operation on a text may give it. */
function lengthAfter(name: string, { length }: string, first: unknown, second: unknown) {
  if (name === "repeat") return length * Number(first);
  if (name.startsWith("pad")) return Number(first);
  if (!name.startsWith("replace")) return length;
  const replacement = String(second);
  // "$&" and the like insert parts of the text.
  return (length + 1) * (replacement.length + 1) * (replacement.includes("$") ? length + 1 : 1);
}

/** An operation on a text, as long as its result stays short. */
export const guardLength = (name: string, operation: (...args: unknown[]) => unknown) =>
  function (this: string, ...args: unknown[]) {
    if (!(lengthAfter(name, String(this), args[0], args[1]) > mostLetters))
      return operation.apply(this, args);
    throw new Error(`The text would be too long after ${name}()`);
  };
