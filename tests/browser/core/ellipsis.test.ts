/*
 * Checks the clipping of texts at two levels. The clip functions shorten a string by one step, and
 * `generateEllipsisString` shortens the text of an element until `checkElementOverflow` finds that
 * it fits. The element has a fixed size and font, so whether a text fits depends on its length.
 */
import { expect, test, vi } from "vitest";
import {
  checkElementOverflow,
  clipLetterAddEllipsis,
  clipWordAddEllipsis,
  generateEllipsisString,
} from "#core";

function show(text: string) {
  // At 40px high with lines of 20px, the box has room for two lines.
  document.body.innerHTML = `<p style="width: 100px; height: 40px; font: 16px/20px monospace">${text}</p>`;
  return document.querySelector("p") as HTMLElement;
}

test.each([
  [clipWordAddEllipsis, "one two three four five", "one two three four...", "one two three..."],
  [clipWordAddEllipsis, "one", "", ""],
  [clipLetterAddEllipsis, "abcdefgh", "abcd...", "abc..."],
  [clipLetterAddEllipsis, "abc defg", "abc...", "ab..."],
  [clipLetterAddEllipsis, "ab", "...", "..."],
  [clipLetterAddEllipsis, 7, 7, 7],
])("%o shortens %j to %j, then to %j", (clip, text, once, twice) => {
  // The second clip works on the result of the first. By letter, "abcdefgh" has 8 characters, then
  // 7 with its dots, then 6, so each step gains room although dots are added. Existing dots are
  // replaced, not doubled, and a number comes back unchanged.
  expect([clip<unknown>(text), clip<unknown>(clip<unknown>(text))]).toEqual([once, twice]);
});

test.each([true, false])("a text that is too long is shortened until it fits (by letter: %s)", (byLetter) => {
  const text = "A coffee and a cake at the harbour";
  const element = show(text);
  expect(generateEllipsisString(element, byLetter)).toBe(element);
  const shown = element.textContent;
  expect(checkElementOverflow(element)).toBe(false);
  expect(shown).toMatch(/[a-z]\.\.\.$/);
  // Without the dots, the shown text must be the start of the original. By word, a space has to
  // follow it there, which proves that no word was cut in two.
  expect(text.startsWith(shown.slice(0, -3) + (byLetter ? "" : " "))).toBe(true);
});

test("a text that fits stays as it is", () => {
  const element = show("short");
  generateEllipsisString(element);
  expect(element.textContent).toBe("short");
});

test("a text that is still too long after all steps stays as it is, and an error is logged", () => {
  const errors = vi.spyOn(console, "error").mockReturnValue();
  const text = "word ".repeat(200).trim();
  const element = show(text);
  expect(generateEllipsisString(element)).toBeUndefined();
  expect(errors.mock.calls).toEqual([
    [`Too many iterations,${text} string is too long for ellipsis clipping`],
  ]);
  // The steps run out before the text fits, and the element is left with 50 of its 200 words.
  expect(element.textContent.split(" ")).toHaveLength(50);
});
