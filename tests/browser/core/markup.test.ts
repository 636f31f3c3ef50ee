/*
 * Passes texts through `markup` and `html` and compares what the browser makes of them. `markup`
 * keeps a limited set of tags, attributes and styles, while `html` puts values into a template and
 * escapes them to suit their place.
 */
import { expect, onTestFinished, test } from "vitest";
import { html, markup, parseEmoji, storySettings } from "#core";

// A tag that is not allowed is dropped but its text stays, as with `details` and the link. An
// allowed tag loses only the attributes or styles that do not fit, and `tspan` becomes `span`. An
// object instead of a text gives nothing.
test.each([
  ["plain $5 & more", "plain $5 &amp; more"],
  [{ total: "a map where a server should send a text" }, ""],
  ['<b class="x" onclick="steal()">12</b>', '<b class="x">12</b>'],
  ["<details open ontoggle=alert`1`>x</details>", "x"],
  ['<tspan style="color: red; position: fixed">Total</tspan>', '<span style="color: red">Total</span>'],
  ['<u style="text-decoration: underline #c00 900px">line</u>', "<u>line</u>"],
  [
    '<u style="text-decoration: underline #c00">line</u>',
    '<u style="text-decoration: underline #c00">line</u>',
  ],
  [
    "<span class='quorv-amount' role='text' aria-label='5'><b onclick=steal()>5</b></span>",
    '<span class="quorv-amount" role="text" aria-label="5"><b>5</b></span>',
  ],
  ["<img src=x onerror=steal()><i>safe</i>", "<i>safe</i>"],
  ['<a href="javascript:steal()">link</a>', "link"],
  [parseEmoji("Paid{{Emoji 1F470 1F3FF}}"), "Paid <span>\u{1F470}\u{1F3FF}</span>"],
])("of %j only harmless markup is shown", (text, expected) => {
  const element = document.createElement("p");
  element.innerHTML = String(markup(text));
  expect(element.innerHTML).toBe(expected);
});

test("quotes in a formatted text do not end its attribute", () => {
  const element = document.createElement("div");
  // One value is formatted markup and the other a plain string, and both contain double quotes. If
  // either quote ended its attribute, the paragraph would have more than the two attributes
  // expected below.
  element.innerHTML = String(
    html`<p title="${markup('<b class="x">5</b>')}" class="${'" onclick="steal()'}">5</p>`,
  );
  const paragraph = element.firstElementChild;
  expect(paragraph?.getAttributeNames()).toEqual(["title", "class"]);
  expect(paragraph?.getAttribute("title")).toBe('<b class="x">5</b>');
});

test("in Hebrew too, plain texts and attributes have the characters that they are given", () => {
  storySettings.setLanguage("he");
  // The language is shared state, so it is reset even if an expectation fails.
  onTestFinished(() => storySettings.setLanguage());
  // The comparison is exact, so even an invisible direction mark added to a number would fail it.
  // The values also stand in an attribute without quotes.
  for (const text of ["-1", "-3%", "3%-5%", "****-1234"])
    expect(`${html`<b id="${text}" title=${text}>${text}</b>`}`).toBe(
      `<b id="${text}" title=${text}>${text}</b>`,
    );
});
