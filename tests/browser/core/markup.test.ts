import { expect, test } from "vitest";
import { displayedText, fill, html, markup, parseEmoji, storySettings } from "#core";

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
  element.innerHTML = String(
    html`<p title="${markup('<b class="x">5</b>')}" class="${'" onclick="steal()'}">5</p>`,
  );
  const paragraph = element.firstElementChild;
  expect(paragraph?.getAttributeNames()).toEqual(["title", "class"]);
  expect(paragraph?.getAttribute("title")).toBe('<b class="x">5</b>');
});

/** The characters of an element from left to right, as the customer sees them. */
function readFromLeft(element: Element) {
  const characters: { character: string; left: number }[] = [];
  const texts = document.createTreeWalker(element, NodeFilter.SHOW_TEXT);
  for (let node = texts.nextNode(); node; node = texts.nextNode()) {
    for (const [i, character] of [...(node.nodeValue ?? "")].entries()) {
      const range = document.createRange();
      range.setStart(node, i);
      range.setEnd(node, i + 1);
      const { left, width } = range.getBoundingClientRect();
      if (width) characters.push({ character, left });
    }
  }
  return characters
    .sort((one, other) => one.left - other.left)
    .map(({ character }) => character)
    .join("");
}

test.each([
  ["-$1,234,567.89", "-$1,234,567.89"],
  ["₪-850", "₪-850"],
  ['-₪366<span class="quorv-decimals">.40</span>', "-₪366.40"],
  ["-50%", "-50%"],
  ["א -₪5 / ₪7", "₪7 / -₪5 א"],
  ["א-5", "5-א"],
  ["₪100-₪200", "₪200-₪100"],
  ["100 ₪-200 ₪", "₪ 200-₪ 100"],
])("in a Hebrew text %j is seen as %j", (text, seen) => {
  storySettings.setLanguage("he");
  const element = document.createElement("p");
  element.dir = "rtl";
  document.body.append(element);
  fill(element, markup(text));
  expect(readFromLeft(element)).toBe(seen);
  fill(element, html`${displayedText(text)}`);
  expect(readFromLeft(element)).toBe(seen);
  element.remove();
  storySettings.setLanguage();
});
