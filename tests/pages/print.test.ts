/*
 * Prints stories to PDF and checks what arrives on paper. The tests of the library's own
 * operations hand a story to `print`, which opens it, starts the operation, waits for its callback
 * and the download, and reads page counts and picture sizes from the raw PDF text. Expected sizes
 * come from `heightOf`, which scales pixels to points in proportion to the element's width. The
 * last two tests leave `print` aside and use the browser's PDF output and print media instead.
 */
import { readFileSync } from "node:fs";
import { expect, test } from "vitest";
import { findCard, phone, useHost, webPage } from "./host";

const host = useHost();

/**
 * Rows are exactly 100 pixels high and have no margins, so page breaks can be calculated from the
 * number of rows.
 */
const dialog = (rows: number) =>
  `<div class="pstory-dialog-content">${'<p style="margin: 0; height: 100px">A row</p>'.repeat(rows)}</div>`;

/**
 * `main` is 300 pixels high and scrolls, so a story of eleven rows is complete on paper only if
 * printing goes beyond its visible part.
 */
const storyOf = (content: string, width = 300) => `<!doctype html><script src="quorvane-api.js?v=1"></script>
  <link rel="stylesheet" href="quorvane.css"><style>* { margin: 0 }</style>
  <div id="cover" style="height: 100px">Cover</div>
  <main style="--quorv-surface: rgb(9, 9, 9); width: ${width}px; height: 300px; overflow: auto">${content}</main>`;
const story = storyOf(dialog(1) + dialog(10));

/** Prints from a page that only allows its own scripts, and reads the PDF file. */
async function print(operation: string, config: object, body = story) {
  const page = await host.newPage();
  await page.route("**/story.html", (route) => {
    const headers = { "Content-Security-Policy": "script-src 'self'" };
    return route.fulfill({ body, contentType: "text/html", headers });
  });
  const foreign: string[] = [];
  page.on("request", (request) => {
    if (/^http/.test(request.url()) && !request.url().includes("localhost")) foreign.push(request.url());
  });
  const scripts: string[] = [];
  page.on("request", (request) => request.resourceType() === "script" && scripts.push(request.url()));
  await page.goto("/second/story.html");
  // This check comes before printing, because the operation adds its own script to the same list.
  expect(scripts).toEqual([expect.stringContaining("quorvane-api.js")]);

  // The wait starts before the operation, as a download that begins before anyone listens would be
  // missed.
  const download = page.waitForEvent("download");
  const { onPaper, grounds, turns } = await page.evaluate(
    ([name, given]) => {
      const { Quorvane } = globalThis as unknown as {
        Quorvane: { utils: { print: Record<string, (config: object) => void> } };
      };
      // Elements with child elements are left out, so that no text is counted twice. An input has
      // an empty `textContent`, so a visible control would add an empty string and break the
      // comparison with the expected texts.
      const readVisible = (copy: Element) => {
        const parts = [...copy.querySelectorAll("input, div, p")];
        const seen = parts.filter((part) => !part.firstElementChild && part.checkVisibility());
        return seen.map(({ textContent }) => textContent);
      };
      const onPaper: string[] = [];
      const grounds: string[] = [];
      // A copy is read when it is added, so the result does not depend on it still being there
      // when printing ends.
      new MutationObserver((changes) => {
        for (const { addedNodes } of changes) {
          const [copy] = addedNodes;
          if (!(copy instanceof HTMLElement && copy.matches(".quorv-on-paper"))) continue;
          onPaper.push(...readVisible(copy));
          grounds.push(getComputedStyle(copy).backgroundColor);
        }
      }).observe(document.body, { childList: true, subtree: true });
      const turns = new Set<string>();
      // The timer can fire only while printing gives control back to the browser. If all pages
      // were drawn in one go, the texts of those in between would be absent. The set drops
      // repeated readings and keeps the order of first sight.
      const timer = setInterval(() => {
        const copy = document.querySelector(".quorv-on-paper");
        if (copy) turns.add(readVisible(copy).join());
      });
      return new Promise<{ onPaper: string[]; grounds: string[]; turns: string[] }>((resolve) => {
        const callback = () => {
          clearInterval(timer);
          document.body.append("printed");
          resolve({ onPaper, grounds, turns: [...turns] });
        };
        // The given config can replace the parent, name and format, but not the callback, which
        // comes last. Without that callback the promise would never resolve.
        Quorvane.utils.print[name]?.({
          parent: "main",
          fileName: "story",
          format: ".pdf",
          ...given,
          callback,
        });
      });
    },
    [operation, config] as const,
  );
  const file = await download;
  expect(scripts.slice(1)).toEqual([expect.stringContaining("/quorvane-print.js?v=1")]);
  // Latin-1 turns each byte into one character, so the patterns can find drawing commands among
  // binary data.
  const pdf = readFileSync(await file.path(), "latin1");
  const left = await page.evaluate(() => document.body.textContent);
  await page.close();
  // The ground of a dark page is a near-black grey: 9 / 255 is about 0.035, which is 0.04 with two
  // decimals.
  const filledPages = pdf.match(/^0?\.0\d g\n0\. 841.* re\nf$/gm)?.length;
  // A picture is placed by a matrix of six numbers, of which the first is its width and the fourth
  // its height.
  const pictures = pdf.match(/\S+ 0 0 \S+ \S+ \S+ cm/g)?.map((matrix) => matrix.split(" ").map(Number)) ?? [];
  return {
    name: file.suggestedFilename(),
    pages: pdf.match(/\/Type \/Page\b(?!s)/g)?.length,
    sizes: pictures.map(([width = 0, , , height = 0]) => [Math.round(width), Math.round(height)]),
    left,
    onPaper,
    grounds,
    filledPages,
    /** The texts that were being drawn each time that the page could react to the customer. */
    turns,
    foreign,
  };
}

/** The height on paper, in points, for this many pixels of an element with this width. */
const heightOf = (pixels: number, width = 300) => Math.round((pixels * 539.28) / width);

// A row is 100 * 539.28 / 300, or about 180 points. Four rows take 719 points and five take 899,
// more than the page height of 841. So the ten rows of the second dialog become 4, 4 and 2.
test("each dialog of a story begins on a new page, and no row is cut in two", async () => {
  const { name, pages, sizes, left, grounds, filledPages } = await print("printHtmlToPdfWithLoop", {});
  expect([name, pages]).toEqual(["story.pdf", 4]);
  const rows = (count: number) => [539, heightOf(count * 100)];
  expect(sizes).toEqual([1, 4, 4, 2].map(rows));
  expect(left).toContain("printed");
  // Light text needs the background of a dark page.
  expect(grounds).toEqual(["rgb(9, 9, 9)", "rgb(9, 9, 9)"]);
  expect(filledPages).toBe(4);
});

test.each([
  ["printHtmlToPdfWithLoop", { html: "<p>Cover</p>", width: "300px" }],
  ["printHtmlToPdf", { el: "#cover" }],
])("%s prints a cover, and then the content in full length", async (operation, page) => {
  const { pages, sizes, left } = await print(operation, { page, height: 1100 });
  // Eleven rows, at most four to a page, need three pages, and the cover is the fourth.
  expect(pages).toBe(4);
  expect(sizes.map(([width]) => width)).toEqual(Array(4).fill(539));
  // An element given as `el` is gone from the page afterwards. A cover given as HTML leaves the
  // page's own cover in place and no copy behind.
  expect(left?.match(/Cover/g) ?? []).toHaveLength(operation === "printHtmlToPdf" ? 0 : 1);
});

test("a heading is on the same page as what follows it, also if that is in the next dialog", async () => {
  const heading = '<div><h2 style="height: 30px">Groceries</h2></div>';
  // The heading would bring the first page to 430 pixels, or 773 points, which is less than the
  // page height. It still moves on to its first row, so the second page has 30 + 300 pixels.
  const { sizes } = await print("printHtmlToPdf", {}, storyOf(dialog(4) + heading + dialog(3)));
  expect(sizes).toEqual([
    [539, heightOf(400)],
    [539, heightOf(330)],
  ]);
});

test("the amount over a chart is on the same page as its columns and months", async () => {
  const chart = `<div class="pstory-block-frame">
    <p style="height: 100px">$237</p><ul role="tablist" style="height: 100px"><li role="tab">Apr</li></ul></div>`;
  // Rows and amount are 400 pixels together, but the columns make it 500, or 899 points, so the
  // amount moves along with them.
  const { sizes } = await print("printHtmlToPdf", {}, storyOf(dialog(3) + chart));
  expect(sizes).toEqual([
    [539, heightOf(300)],
    [539, heightOf(200)],
  ]);
});

test("a story on a wide screen is printed as wide as its text, without its controls", async () => {
  const frame = `
    <input type="button" class="pstory-title-close" value="Close">
    <div class="pstory-frame">
      <p style="max-width: 640px; height: 640px; margin: auto">Groceries</p>
      <input type="button" class="pstory-arrow" value="Next"><div class="quorv-ratings-wrapper">Helpful?</div>
      <div class="quorv-quick-reply-buttons-container">Yes</div>
    </div>`;
  const { sizes, onPaper } = await print("printHtmlToPdf", {}, storyOf(frame, 1200));
  // The copy is 680 pixels wide, not 1200, so 640 pixels become 508 points. At the full width they
  // would shrink to 288.
  expect(sizes).toEqual([[539, heightOf(640, 680)]]);
  expect(onPaper).toEqual(["Groceries"]);
});

test("a long list is drawn page by page, and the page can react to the customer during each", async () => {
  const rows = Array.from({ length: 12 }, (_, i) => `<p style="margin: 0; height: 100px">${i + 1}</p>`);
  const { pages, turns } = await print("printHtmlToPdf", {}, storyOf(rows.join("")));
  expect(pages).toBe(3);
  expect(turns).toEqual(["1,2,3,4", "5,6,7,8", "9,10,11,12"]);
});

test("the fonts of a cover are not requested from other servers", async () => {
  const html = `<div>
    <link rel="stylesheet" href="https://fonts.example/link.css">
    <style>
      @import "https://fonts.example/import.css";
      @media all { @font-face { font-family: Foreign; src: url("https://fonts.example/font.woff2"); } }
      b { font-family: Foreign; display: block; height: 200px; }
    </style>
    <b>Cover</b>
    <i style="font-family: 'Material Symbols Outlined'; font-variation-settings: 'FILL' 1">home</i>
  </div>`;
  const { foreign, sizes } = await print("printHtmlToPdfWithLoop", { page: { html, width: "300px" } });
  expect(foreign).toEqual([]);
  // The rule for `b` shares a style element with the foreign import and font. Its 200 pixels, or
  // 360 points, show that it still applies.
  expect(sizes[0]?.[1]).toBeGreaterThanOrEqual(heightOf(200));
});

test("the browser's own print shows a list and a story to their ends", async () => {
  const page = await host.newPage();
  await page.goto(webPage("primary", { userId: "printer" }));
  const countPages = async () => (await page.pdf()).toString("latin1").match(/\/Type \/Page\b/g)?.length;
  const card = findCard(page, "groceries");
  await card.waitFor();
  expect(await countPages()).toBeGreaterThan(2);
  await card.click();
  await page.getByText("How helpful was this insight?").waitFor();
  expect(await countPages()).toBeGreaterThan(1);
});

test("what a customer has swiped or scrolled away on a phone is in its place on paper", async () => {
  const page = await host.newPage(phone);
  // A missing element counts as 0, 0, which is neither left of the screen nor on it for the polls
  // below, so they keep waiting.
  const placeOf = async (selector: string) => {
    const { x = 0, y = 0 } = (await page.locator(selector).first().boundingBox()) ?? {};
    return { x, y };
  };
  await page.goto(webPage("primary", { teasersView: "Carousel", userId: "phone printer" }));
  await page.getByRole("button", { name: "Next" }).tap();
  await expect.poll(async () => (await placeOf("text=You spent more on groceries")).x).toBeLessThan(0);
  await page.emulateMedia({ media: "print" });
  await expect.poll(async () => (await placeOf("text=You spent more on groceries")).x).toBeGreaterThan(0);

  await page.emulateMedia({ media: "screen" });
  await page.goto(webPage("primary", { userId: "phone printer" }));
  await findCard(page, "groceries").tap();
  await page.getByText("All your payments").scrollIntoViewIfNeeded();
  const pinned = ".pstory-collapse-enabled.pstory-fixed";
  await page.locator(pinned).first().waitFor();
  await page.emulateMedia({ media: "print" });
  const { y } = await placeOf("text=By the 18th you usually spend");
  expect((await placeOf(pinned)).y).toBeGreaterThan(y);
});
