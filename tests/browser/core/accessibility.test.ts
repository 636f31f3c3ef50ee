/*
 * Covers the helpers that decide what a screen reader reads and where the focus goes. `show` puts
 * markup into a fresh `main` element, and the tests then act on it with real mouse and key input
 * or by direct calls. Helpers take a selector, an element or a list. Some of them do their work
 * after they return, which is why several results are polled.
 */
import { beforeEach, expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import {
  addAltTextToElement,
  appendAltTextToElement,
  firstChildFocusable,
  focusWithoutRing,
  formatAccessibleDate,
  putFocus,
  putFocusAttr,
  removeFocusAttr,
  storySettings,
  trackFocus,
} from "#core";
import { getElementChildNodesText } from "../../../src/core/for-hosts/child-texts";

const show = (content: string) => {
  document.body.innerHTML = `<main>${content}</main>`;
  return document.querySelector("main") as HTMLElement;
};

// The date cases below change the language in shared settings, so each test starts again from
// English.
beforeEach(() => storySettings.setConfig("lang", "en"));

// An element counts if it has text of its own, is an input or has a label. Wrappers, empty
// elements and anything inside a hidden parent are passed over, so the second `b` wins in the
// fourth case.
test.each([
  ["<div><p><b id=x>own text</b></p></div>", "x"],
  ["<div><input id=x></div>", "x"],
  ["<div> <i></i><p id=x aria-label='named'></p></div>", "x"],
  ["<div aria-hidden=true><b role=text>hidden</b></div><b id=x>seen</b>", "x"],
  ["<div> </div>", "nothing"],
])("in %s the first focusable element is %s", (content, id) => {
  const found = firstChildFocusable(show(content));
  expect(found ? found.id : "nothing").toBe(id);
});

test("without elements there is no focusable element", () => {
  expect([firstChildFocusable(), firstChildFocusable(null), firstChildFocusable([])]).toEqual(
    Array(3).fill(false),
  );
});

test("an element is marked only while it has a focus that came by mouse", async () => {
  const page = show("<button>one</button><button>two</button>");
  const [one, two] = [...page.querySelectorAll("button")] as [HTMLButtonElement, HTMLButtonElement];
  // The page is tracked twice, once as an element and once in a list. The class name must still be
  // added only once and go away completely.
  trackFocus(page);
  trackFocus([page]);
  await userEvent.click(one);
  expect(one.className).toBe("quorvane-mouse-focus");
  await userEvent.keyboard("{Tab}");
  // Tab moves the focus to the second button, which gets no class because the focus came from a
  // key.
  expect([document.activeElement, one.className, two.className]).toEqual([two, "", ""]);
});

test("after a key the focus has a ring, wherever the last press was", async () => {
  const page = show("<button>outside</button><p><button>inside</button></p>");
  const [outside, inside] = [...page.querySelectorAll("button")] as [HTMLButtonElement, HTMLButtonElement];
  // Only the paragraph around the inner button is tracked. The outer button lies beyond it, yet
  // `focusWithoutRing` has to mark it and clear the inner one.
  trackFocus(inside.parentElement);
  await userEvent.click(inside);
  focusWithoutRing(outside);
  expect([outside.className, inside.className]).toEqual(["quorvane-mouse-focus", ""]);
  await userEvent.keyboard("{Tab}");
  expect([document.activeElement, inside.className]).toEqual([inside, ""]);
  // The same call as before now adds no class, because the last input was the Tab key and not the
  // mouse.
  focusWithoutRing(outside);
  expect([document.activeElement, outside.className]).toEqual([outside, ""]);
});

test("a text for screen readers covers the whole element, or is one pixel large at its end", async () => {
  const page = show("<p style='width: 200px; height: 50px; padding: 10px'>chart</p>");
  addAltTextToElement("p", "A <b>chart</b><script>steal()</script>");
  appendAltTextToElement(page.querySelectorAll("p"), "end");
  const [before, after] = [...page.querySelectorAll<HTMLElement>(".quorv-accessibility-read")];
  expect(before?.innerHTML).toBe("A <b>chart</b>");
  // The text covers the padding too: 50px of height plus 10px above and 10px below make 70px. The
  // size is polled because it may be set after the call returns.
  await expect.poll(() => before?.style).toMatchObject({ width: "200px", height: "70px" });
  expect(after?.style).toMatchObject({ width: "1px", height: "1px" });
  // The first text stands before the content and the second after it. No space separates "A chart"
  // from "chart", but there is one before "end".
  expect(page.textContent?.replaceAll(/\s+/g, " ").trim()).toBe("A chartchart end");
});

test("an element can be made unreachable and reachable again", async () => {
  const element = show("<p>here</p>").querySelector("p") as HTMLElement;
  const attributes = () => ["tabindex", "aria-hidden", "role"].map((name) => element.getAttribute(name));
  removeFocusAttr("p");
  expect(attributes()).toEqual(["-1", "true", "none"]);
  putFocusAttr("p");
  expect(attributes()).toEqual(["0", "false", "none"]);
  putFocus("p");
  await expect.poll(() => document.activeElement).toBe(element);
});

test("the text for screen readers has amounts in one piece, and nothing that is not read", () => {
  const row = show(
    `text beside elements <span>Coffee</span><span class="quorv-accessibility-no-read">05/16</span>
    <div><span class="quorv-amount"><i>$</i><i>4</i></span></div><span></span>`,
  );
  // Only child elements count, so the loose text is left out, as are the span marked as not read
  // and the empty one. The two parts of the amount are joined to "$4", and each piece that remains
  // ends with a comma and a space.
  expect(getElementChildNodesText(row)).toBe("Coffee, $4, ");
});

// Only "he" and "He" give a Hebrew date, while "hE" and "en" give undefined, as does a text that
// is no date. The day loses its leading zero, so "03" becomes 3.
test.each([
  ["he", "2021-03-15", "15 במרץ 2021"],
  ["He", "2021-03-03", "3 במרץ 2021"],
  ["he", "soon", undefined],
  ["hE", "2021-03-15", undefined],
  ["en", "2021-03-15", undefined],
])("in a story in %s, %s is read as %s", (lang, date, expected) => {
  storySettings.setConfig("lang", lang);
  expect(formatAccessibleDate(date)).toBe(expected);
});
