/*
 * Adds `svgTextExtensions` to d3 selections and checks how labels end up inside SVG text elements.
 * With `html`, a label with markup becomes nested `tspan` elements, while `text` writes the
 * characters as given. `texts` rebuilds the page and returns a fresh selection, and `written`
 * reads the first element back in a shortened form.
 */
import { type BaseType, select, selectAll, selection } from "d3-selection";
import { expect, test } from "vitest";
import { svgTextExtensions } from "#charts";

declare module "d3-selection" {
  interface Selection<GElement extends BaseType, Datum, PElement extends BaseType, PDatum> {
    last(): Selection<GElement, Datum, PElement, PDatum>;
  }
}

// The prototype is shared by all d3 selections, so this has to run before a test calls `last` or
// the extended `html`. It stays in place for the whole file.
Object.assign(selection.prototype, svgTextExtensions);

const texts = (count: number) => {
  document.body.innerHTML = `<svg>${"<text></text>".repeat(count)}</svg>`;
  return selectAll<SVGTextElement, unknown>("text");
};

/** The content of the text element, with "t" for "tspan". */
const written = () => document.querySelector("text")?.innerHTML.replaceAll("tspan", "t");

// Where a label has several parts, loose text gets a span of its own. Tags turn into styles or
// attributes, a `br` turns into a span with a space, and a script disappears with its content. A
// list item starts with a tick or a space, depending on the class of its list.
test.each([
  ["plain $5 &amp; more", "<t>plain $5 &amp; more</t>"],
  ["spent <b>$12</b> so far", '<t><t>spent </t><t style="font-weight: bold">$12</t><t> so far</t></t>'],
  [
    '<tspan class="quorv-amount" role="text" aria-label="12 dollars">$<u>12</u></tspan>',
    '<t><t class="quorv-amount" role="text" aria-label="12 dollars"><t>$</t><t text-decoration="underline">12</t></t></t>',
  ],
  ["<em>a</em><br>b<script>steal()</script>", '<t><t font-style="italic">a</t><t> </t><t>b</t></t>'],
  [
    '<ul class="list check-mark"><li>paid</li></ul>',
    '<t><t class="list check-mark"><t><t>✓</t><t li="true">paid</t></t></t></t>',
  ],
  ['<ul class="disc"><li>paid</li></ul>', '<t><t class="disc"><t><t> </t><t li="true">paid</t></t></t></t>'],
  [12, "<t>12</t>"],
])("the label %j is drawn as spans", (label, expected) => {
  texts(1).html(label);
  expect(written()).toBe(expected);
});

test("labels are drawn in the drawing's namespace, and a new label replaces the old one", () => {
  const selected = texts(2)
    .data(["one", "two"])
    .html((name) => `<b>${name}</b>`);
  // The function gets the bound datum and the index, so the second call writes "one 0" and "two
  // 1". Had the first label stayed, the text would read "oneone 0".
  selected.html((name, index) => `${name} ${index}`);
  expect(selected.nodes().map((node) => node.textContent)).toEqual(["one 0", "two 1"]);
  expect(selected.node()?.firstElementChild).toBeInstanceOf(SVGTSpanElement);
});

test("the last node can be selected, also from an empty selection", () => {
  const three = texts(3);
  expect(three.last().nodes()).toEqual([three.nodes()[2]]);
  // The page holds only the SVG by now, so `main` is not found and the selection is empty. `last`
  // must still return a selection whose size can be asked.
  expect(select("main").selectAll("p").last().size()).toBe(0);
});

test("plain labels are written as they are", () => {
  expect(texts(1).text("<tspan>12</tspan>").text()).toBe("<tspan>12</tspan>");
  expect(texts(1).text(12).text()).toBe("12");
});
