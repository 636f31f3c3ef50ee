import { readFileSync } from "node:fs";
import { expect, test } from "vitest";
import { useHost } from "./host";

const host = useHost();

const dialog = (height: number) =>
  `<div class="pstory-dialog-content" style="height: ${height}px; background: teal">A dialog</div>`;

const story = `<!doctype html><script src="quorvane-api.js?v=1"></script>
  <div id="cover" style="height: 100px">Cover</div>
  <main style="width: 75px; height: 300px; overflow: auto">${dialog(100)}${dialog(100)}${dialog(1200)}</main>`;

/** Prints from a page that allows no scripts but its own, and reads the file as a reader of PDF would see it. */
async function print(operation: string, config: object) {
  const page = await host.newPage();
  await page.route("**/story.html", (route) => {
    const headers = { "Content-Security-Policy": "script-src 'self'" };
    return route.fulfill({ body: story, contentType: "text/html", headers });
  });
  const scripts: string[] = [];
  page.on("request", (request) => request.resourceType() === "script" && scripts.push(request.url()));
  await page.goto("/second/story.html");
  expect(scripts).toEqual([expect.stringContaining("quorvane-api.js")]);

  const download = page.waitForEvent("download");
  await page.evaluate(
    ([name, given]) => {
      const { Quorvane } = globalThis as unknown as {
        Quorvane: { utils: { print: Record<string, (config: object) => void> } };
      };
      const callback = () => document.body.append("printed");
      Quorvane.utils.print[name]?.({ parent: "main", fileName: "story", format: ".pdf", ...given, callback });
    },
    [operation, config] as const,
  );
  const file = await download;
  const pdf = readFileSync(await file.path(), "latin1");
  const left = await page.evaluate(() => document.body.textContent);
  await page.close();
  const pictures = pdf.match(/\S+ 0 0 \S+ \S+ \S+ cm/g)?.map((matrix) => matrix.split(" ").map(Number)) ?? [];
  return {
    name: file.suggestedFilename(),
    pages: pdf.match(/\/Type \/Page\b(?!s)/g)?.length,
    sizes: pictures.map(([width = 0, , , height = 0]) => [Math.round(width), Math.round(height)]),
    left,
  };
}

test("each dialog of a story begins on a new page", async () => {
  const { name, pages, sizes, left } = await print("printHtmlToPdfWithLoop", {});
  expect([name, pages]).toEqual(["story.pdf", 4]);
  expect(sizes).toEqual([
    [60, 80],
    [60, 80],
    [60, 960],
    [60, 960],
  ]);
  expect(left).toContain("printed");
});

test.each([
  ["printHtmlToPdfWithLoop", { html: "<p>Cover</p>", width: "75px" }],
  ["printHtmlToPdf", { el: "#cover" }],
])("%s puts a cover before all that can be scrolled to", async (operation, page) => {
  const { pages, sizes, left } = await print(operation, { page, height: 1400, internalScaleFactor: 3.75 });
  expect(pages).toBe(3);
  expect(sizes[0]?.[0]).toBe(595);
  expect(sizes.slice(1)).toEqual(Array(2).fill([60, 1120]));
  expect(left?.match(/Cover/g) ?? []).toHaveLength(operation === "printHtmlToPdf" ? 0 : 1);
});
