import { expect, test, vi } from "vitest";
import { apiNames } from "../../../src/builds/api-names";
import { PrintedPages } from "../../../src/print/printed-pages";

test("a failed print is logged, and the callback is not called", async () => {
  const errors = vi.spyOn(console, "error").mockReturnValue();
  const callback = vi.fn();
  const { print } = apiNames.utils;
  print.printHtmlToPdf({ parent: document.body, fileName: "story", format: ".pdf", callback });
  await expect.poll(() => errors.mock.calls.flat().join()).toMatch(/Printing failed: .*quorvane-print.js/);
  expect(callback).not.toHaveBeenCalled();
});

/** Draws an element for paper, and reads a row of pixels: how dark each is, from 0 to 255. */
async function drawRow(content: string) {
  document.body.innerHTML = `<div style="width: 407px; height: 40px">${content}</div>`;
  const drawn = vi.spyOn(HTMLCanvasElement.prototype, "toDataURL");
  await new PrintedPages().add(document.body.firstElementChild as HTMLElement);
  const picture = drawn.mock.contexts.at(-1) as HTMLCanvasElement;
  const { data = [] } = picture.getContext("2d")?.getImageData(0, 50, picture.width, 1) ?? {};
  return Array.from({ length: picture.width }, (_, i) => 255 - (data[4 * i] ?? 0));
}

test("amounts beside each other are so on paper too", async () => {
  const amount = '<div class="quorv-textbox-bx1"><div style="height: 40px; background: #000"></div></div>';
  const row = await drawRow(`<div class="quorv-textboxes-bx1-wrapper">${amount.repeat(3)}</div>`);
  expect(row.at(-20)).toBe(255);
});

test("a page is sharp and has its edges, also if they are shadows on the screen", async () => {
  const text = '<div style="width: 100px; height: 40px; margin-left: 100px; background: #000"></div>';
  const row = await drawRow(`<div style="box-shadow: inset 0 0 0 1px #000">${text}</div>`);
  expect(row[1]).toBe(255);
  expect(row.filter((darkness) => darkness > 0 && darkness < 255).length).toBeLessThanOrEqual(4);
});
