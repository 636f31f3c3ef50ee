/*
 * Values put into an html template are escaped unless they are html results themselves; lists are
 * joined without a separator, and null, undefined and plain maps leave nothing behind.
 */
import { expect, test } from "vitest";
import { html, type MarkupValue, when } from "#core";

test.each<[MarkupValue, string]>([
  ["<b>Tom & Co's</b> `a=b`", "&lt;b&gt;Tom &amp; Co&#x27;s&lt;/b&gt; &#x60;a&#x3D;b&#x60;"],
  [null, ""],
  [undefined, ""],
  [false, "false"],
  [0, "0"],
  [[html`<i>${"<"}</i>`, "&"], "<i>&lt;</i>&amp;"],
  [{ en: "a map where a server should send a text" } as unknown as string, ""],
])("html writes %j as %s", (value, expected) => {
  expect(String(html`${value}`)).toBe(expected);
});

// An empty list counts as false here, unlike in plain JavaScript.
test.each([0, "", [], null, undefined, false])("%j counts as false in a condition", (condition) => {
  expect(String(html`${when(condition, () => "shown")}`)).toBe("");
});
