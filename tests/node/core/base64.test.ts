/*
 * Texts are encoded as the Base64 of their UTF-8 bytes and decoded again; decoding also has to
 * cope with less tidy input from replies.
 */
import { expect, test } from "vitest";
import { decodeBase64, encodeBase64 } from "#core";

test.each([
  ["abc", "YWJj"],
  ["ab", "YWI="],
  ["", ""],
  ["a\r\nb", "YQpi"],
  ["é", "w6k="],
  ["\u{1F600}", "7aC97biA"],
])("%j is encoded as %s, and decoded again", (text, encoded) => {
  expect(encodeBase64(text)).toBe(encoded);
  // Encoding turns CRLF into LF, so this one text comes back shorter than it went in.
  expect(decodeBase64(encoded)).toBe(text.replace("\r\n", "\n"));
});

test.each([
  ["an emoji as one four-byte character", "8J+YgA==", "\u{1F600}"],
  ["line breaks and quotes", '"YWJj\r\nZGVm"', "abcdef"],
  ["missing padding", "YWI", "ab"],
])("a reply may contain %s", (_case, encoded, text) => {
  expect(decodeBase64(encoded)).toBe(text);
});
