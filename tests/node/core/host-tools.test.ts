/*
 * Covers the small helpers that hosts can call through apiNames.utils, and getUrlParameter from
 * the core. They are independent of each other, so each test can be read alone; the rows and
 * expectations mainly record edge cases.
 */
import { expect, test } from "vitest";
import { getUrlParameter } from "#core";
import { apiNames } from "../../../src/builds/api-names";

const { assert, dictionary, emojisHelper, encodeDecode, json, string, url } = apiNames.utils;

test.each([
  [
    "a code point and its modifier",
    "attention {{Emoji 1F470 1F3FF}} please",
    "attention  <span>&#x1F470&#x1F3FF</span> please",
  ],
  ["the same code outside a marker", "1F600}} {{Emoji 1F600}}", "1F600}}  <span>&#x1F600</span>"],
  ["split words that would join", "<scr{{Emojiipt>", "<scr{{Emojiipt>"],
])("emoji markup: %s", (_case, text, expected) => {
  expect(emojisHelper.parseEmoji(text)).toBe(expected);
});

// A parameter without "=" gives null and one with an empty value gives "". "Id" must not match the
// end of "userId", and the brackets in "tab[1]" are plain characters, not a pattern.
test.each([
  ["userId", "a b c"],
  ["offer", "Save 10% now"],
  ["empty", ""],
  ["flag", null],
  ["Id", null],
  ["tab[1]", "x"],
])("the parameter %s of the page's address is %j", (name, value) => {
  // The first of two userId values wins, and the stray "%" in the offer must not make decoding
  // throw.
  const query = "?userId=a%20b+c&offer=Save+10%+now&empty=&flag&userId=later&tab[1]=x";
  expect(getUrlParameter(name, query)).toBe(value);
});

test("texts for display", () => {
  expect(string.stripSpecialChars("Food & Drinks")).toBe("Food--Drinks");
  expect(string.stripSpecialChars("A_b c!")).toBe("Ab-c");
  expect(string.truncateLongWords("a verylongwordhere x", 10)).toBe("a very... x");
  expect(string.truncateLongWords("  ", 10)).toBe("");
  expect(string.stripTags("a<SCRIPT>1</script>b")).toBe("ab");
  // Plain text gets a <br /> for its line break, text that already has markup just loses it, and
  // speakingText stays as it is. Values that are not texts, such as 0, pass through.
  expect(string.replaceNewLine({ speakingText: "a\nb", text: "a\nb", list: ["<p>a\nb</p>", 0] })).toEqual({
    speakingText: "a\nb",
    text: "a<br />b",
    list: ["<p>ab</p>", 0],
  });
});

test("a class is never listed twice", () => {
  expect(string.addClass("quorv-bar", "quorv-selected")).toBe("quorv-bar quorv-selected");
  // SVG elements keep their class in an object with animVal, so addClass accepts that too. The
  // class is taken out and added at the end, hence the changed order.
  expect(string.addClass({ animVal: "quorv-selected quorv-bar" }, "quorv-selected").trim()).toBe(
    "quorv-bar quorv-selected",
  );
  expect(string.removeClass("a b c b", "b")).toBe("a c b");
});

test("functions for maps", () => {
  const base = { a: 1, b: null };
  // With false as the last argument only gaps are filled: a keeps 1, while b, which is null, and
  // the absent c take the new values.
  expect(dictionary.overrideObjectProperties(base, { a: 2, b: 3, c: 4 }, false)).toEqual({
    a: 1,
    b: 3,
    c: 4,
  });
  expect(dictionary.overrideObjectProperties(base, { a: 2, b: 3, c: 4 })).toEqual({ a: 2, b: 3, c: 4 });
  // The value 0 counts as existing; only a step below it, to "c", fails.
  expect(dictionary.exists({ a: { b: 0 } }, "a", "b")).toBe(true);
  expect(dictionary.exists({ a: { b: 0 } }, "a", "b", "c")).toBe(false);
  // A key whose value is null counts as an item only if the third argument is true.
  expect([dictionary.hasItem(base, "b"), dictionary.hasItem(base, "b", true)]).toEqual([false, true]);
  // Nulls are dropped from maps at every depth shown, but a list keeps its items, null included.
  expect(dictionary.removeInvalids({ a: null, b: { c: null, d: 1 }, e: [null] })).toEqual({
    b: { d: 1 },
    e: [null],
  });
  // The first part of the path stands for the object itself, so "story.b.c" reads b and then c.
  expect(assert.exists({ b: { c: 5 } }, "story.b.c")).toBe(5);
  expect(assert.exists({ b: null }, "story.b.c")).toBeUndefined();
});

test('only parameters with "64" in their name are sent as Base64', () => {
  expect(url.encodePostParams({ config64: { a: 1 }, name: "Tom" })).toEqual({
    config64: "eyJhIjoxfQ==",
    name: "Tom",
  });
});

test("JSON is formatted for developers", () => {
  expect(json.prettyPrint({ name: "<Tom>", age: 5, tags: [] })).toBe(
    [
      "{",
      '   <span class=json-key>name</span>: <span class=json-string>"&lt;Tom&gt;"</span>,',
      "   <span class=json-key>age</span>: <span class=json-value>5</span>,",
      '   "tags": []',
      "}",
    ].join("\n"),
  );
});

test("bytes can be read one by one", () => {
  const reader = new encodeDecode.Utf8EncodeEnumerator("é");
  const bytes = [];
  while (reader.moveNext()) bytes.push(reader.current);
  // Once moveNext() has returned false, current is NaN, not the last byte.
  expect([...bytes, reader.current]).toEqual([0xc3, 0xa9, Number.NaN]);
});
