import { readFileSync } from "node:fs";
import { expect, test } from "vitest";
import { useHost } from "./host";

const host = useHost();

const dialog = (rows: number) =>
  `<div class="pstory-dialog-content">${'<p style="margin: 0; height: 100px">A row</p>'.repeat(rows)}</div>`;

const story = `<!doctype html><script src="quorvane-api.js?v=1"></script>
  <div id="cover" style="height: 100px">Cover</div>
  <main style="width: 300px; height: 300px; overflow: auto">${dialog(1)}${dialog(10)}</main>`;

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

test("each dialog of a story begins on a new page, and no row is cut in two", async () => {
  const { name, pages, sizes, left } = await print("printHtmlToPdfWithLoop", {});
  expect([name, pages]).toEqual(["story.pdf", 4]);
  const rows = (count: number) => [539, Math.round((count * 100 * 539.28) / 300)];
  expect(sizes).toEqual([1, 4, 4, 2].map(rows));
  expect(left).toContain("printed");
});

test.each([
  ["printHtmlToPdfWithLoop", { html: "<p>Cover</p>", width: "300px" }],
  ["printHtmlToPdf", { el: "#cover" }],
])("%s puts a cover before all that can be scrolled to", async (operation, page) => {
  const { pages, sizes, left } = await print(operation, { page, height: 1100 });
  expect(pages).toBe(4);
  expect(sizes.map(([width]) => width)).toEqual(Array(4).fill(539));
  expect(left?.match(/Cover/g) ?? []).toHaveLength(operation === "printHtmlToPdf" ? 0 : 1);
});
