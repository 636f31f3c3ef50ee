/*
 * Tests a page for editing rich text, with its native control replaced by recorders. All tests
 * share one page, which is loaded anew before each. A test passes markup to edit, with square
 * brackets around the selection, then types or runs a command, and gets the result from read in
 * the same notation. As read writes the brackets into the document, it comes after all editing.
 */
import type { Page } from "playwright";
import { beforeAll, beforeEach, expect, test } from "vitest";
import { useHost } from "../host";

interface EditorWindow extends Window {
  mx_editor: { init(): void; execCommand(command: string, value?: string): void };
  /** The calls to the native editor control. */
  statuses: [status: string, caretOffset: number][];
  /**
   * What showIME was called with, in order: true to open the keyboard, false to close it.
   */
  keyboard: boolean[];
}

declare const window: EditorWindow;

const host = useHost();
let page: Page;
beforeAll(async () => {
  page = await host.newPage({ viewport: { width: 390, height: 600 } });
  // Registered once, but run on each load before the page's own scripts. They find the control in
  // place, and each test starts with empty lists.
  await page.addInitScript(() => {
    const statuses: unknown[] = [];
    const keyboard: unknown[] = [];
    const HtmlEditor = {
      updateButtonStatus: (...status: unknown[]) => statuses.push(status),
      showIME: (isShown: boolean) => keyboard.push(isShown),
    };
    Object.assign(globalThis, { HtmlEditor, statuses, keyboard });
  });
});
beforeEach(async () => {
  await page.goto("/editor-page/index.html");
});

/** Opens a document for editing. The text between "[" and "]" is selected. */
async function edit(markup: string) {
  await page.evaluate((content) => {
    document.body.innerHTML = content.replace("[", "<wbr id=from>").replace("]", "<wbr id=to>");
    window.mx_editor.init();
    const selected = document.createRange();
    const [from, to] = document.querySelectorAll("#from, #to");
    // Markup without brackets keeps the caret where init put it. Two tests rely on this to check
    // that it is at the end.
    if (!from || !to) return;
    selected.setStartAfter(from);
    selected.setEndBefore(to);
    from.remove();
    to.remove();
    // Taking out the markers leaves split text nodes. They are joined again, so that the editor
    // works on text as it would normally be; the range follows these changes.
    document.body.normalize();
    // Chromium ignores an added range while another is selected, so the one from init has to go
    // first.
    getSelection()?.removeAllRanges();
    getSelection()?.addRange(selected);
  }, markup);
}

/** The current document, with the selection marked in the same way. */
const read = () =>
  page.evaluate(() => {
    const selected = getSelection()?.getRangeAt(0);
    // The closing bracket goes in first. At a caret both have the same place, and the opening one
    // then lands before it, which gives [].
    const end = selected?.cloneRange();
    end?.collapse();
    end?.insertNode(new Text("]"));
    selected?.insertNode(new Text("["));
    return document.body.innerHTML;
  });

/**
 * The function in the page can take only one argument, so the two values travel as an array.
 */
const command = (name: string, value?: string) =>
  page.evaluate(([name, value]) => window.mx_editor.execCommand(name, value), [name, value] as const);

/** The latest status of the toolbar. It is reported a moment after each selection. */
const lastStatus = () => page.evaluate(() => window.statuses.at(-1));

test("the caret is at the end of the document, with the keyboard open", async () => {
  await edit("<p>Dear</p>");
  await page.keyboard.type(" Dana");
  expect(await read()).toBe("<p>Dear Dana[]</p>");
  expect(await page.evaluate(() => window.keyboard)).toEqual([true]);
});

// The character is counted through the whole text up to the end of the selection: "One " and "t"
// make 5 in the first case, and "On" makes 2 in the second.
test.each([
  ["<p>One <b><i>t[]wo</i></b></p>", "bold,italic,justifyLeft,p", 5],
  ["<p>O[n]e</p>", "justifyLeft,p", 2],
  ['<ul><li style="text-align: center">x[]</li></ul>', "insertUnorderedList,justifyCenter", 1],
])("for %s the toolbar gets %s, at character %i", async (markup, status, offset) => {
  await edit(markup);
  await expect.poll(lastStatus).toEqual([status, offset]);
});

// A heading command on a heading of the same level mostly gives a paragraph, and bold text in it
// becomes plain. Another level replaces the first. Around a list, the heading wraps the list and
// not its items.
test.each([
  ["h1", "<p>On[]e</p>", "<h1>On[]e</h1>"],
  ["h1", "<h1>A <b>b</b> c[] <i>d</i></h1><p>e</p>", "<p>A b c[] d</p><p>e</p>"],
  ["h1", "<h1>A <b>b[]</b></h1>", "<h1>A <b>b[]</b></h1>"],
  ["h1", "<h1>[A <b>b<img>]</b></h1>", "<p>[A b<img>]</p>"],
  ["h1", "<p>a</p><h1>At the end</h1>", "<p>a</p><p>At the end[]</p>"],
  ["h2", "<h1>On[]e</h1>", "<h2>On[]e</h2>"],
  ["h1", "<ul><li>On[]e</li></ul>", "<h1><ul><li>On[]e</li></ul></h1>"],
  ["h1", "<h1><ul><li>On[]e</li></ul></h1>", "<ul><li>On[]e</li></ul>"],
  ["h2", "<h1><ul><li>On[]e</li></ul></h1>", "<h2><ul><li>On[]e</li></ul></h2>"],
  ["insertUnorderedList", "<p>One[]</p>", "<p><ul><li>One[]</li></ul></p>"],
  ["bold", "<p>O[n]e</p>", "<p>O<b>[n]</b>e</p>"],
  ["foreColor", "<p>[One]</p>", '<p><font color="#ff0000">[One]</font></p>', "#ff0000"],
])("%s turns %s into %s", async (name, before, after, value?: string) => {
  await edit(before);
  await command(name, value);
  expect(await read()).toBe(after);
  // Opening the document shows the keyboard, and the command hides it.
  expect(await page.evaluate(() => window.keyboard)).toEqual([true, false]);
});

test("opening and closing the keyboard does not move the edited text", async () => {
  await edit(`${"<p>Line</p>".repeat(100)}<p>Here[]</p>`);
  await page.evaluate(() => window.scrollTo(0, 1500));
  await command("bold");
  // Moves the page away from where it was at the command. The lower viewport that follows stands
  // for the opening keyboard, and has to bring back position 1500.
  await page.evaluate(() => window.scrollTo(0, 0));
  await page.setViewportSize({ width: 390, height: 300 });
  await page.waitForFunction(() => window.scrollY === 1500);
  // The page is shared, so later tests need the full height again.
  await page.setViewportSize({ width: 390, height: 600 });
});

// The second case is an empty line, where the caret is before a line break and not in text.
test.each(["Here[]", "[]<br>"])("the keyboard does not cover the line being edited: %s", async (line) => {
  await edit(`${"<p>Line</p>".repeat(12)}<p>${line}</p>${"<p>Line</p>".repeat(20)}`);
  // A reported status shows that the editor has noticed the selection before the height changes.
  await expect.poll(lastStatus).toBeDefined();
  const bottom = () =>
    page.evaluate(() => document.querySelector("p:nth-of-type(13)")?.getBoundingClientRect().bottom);
  const before = await bottom();
  // The line has to start in the half that the keyboard will cover, or the test would pass without
  // any scrolling.
  expect(before).toBeGreaterThan(300);

  await page.setViewportSize({ width: 390, height: 300 });
  await expect.poll(bottom).toBeLessThanOrEqual(300);
  await page.setViewportSize({ width: 390, height: 600 });
  await expect.poll(bottom).toBe(before);
});

test("pasted content fits into the view", async () => {
  await edit(`<p>[]</p><img width="900" height="60"><pre>${"A long line. ".repeat(20)}</pre>`);
  // The image is 900 wide and the line has 260 characters, both too wide for 390. Anything that
  // stuck out would raise the scroll width.
  expect(await page.evaluate(() => document.documentElement.scrollWidth)).toBe(390);
});
