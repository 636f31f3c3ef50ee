/** An escaped character or a set of them: one letter of the text, whatever stands in it. */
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

/** An operation that searches for a pattern, for patterns that end soon. */
export const guardPattern = (search: (pattern: unknown) => unknown) =>
  function (this: unknown, pattern: unknown) {
    if (endsSoon(String(pattern))) return search.call(this, pattern);
    throw new Error(`The pattern '${pattern}' repeats a group that holds a repetition or a choice itself`);
  };
