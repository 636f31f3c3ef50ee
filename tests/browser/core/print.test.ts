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

test("amounts beside each other are so on paper too", async () => {
  const amount = '<div class="quorv-textbox-bx1"><div style="height: 40px; background: #000"></div></div>';
  document.body.innerHTML = `<div style="width: 407px; height: 40px">
    <div class="quorv-textboxes-bx1-wrapper">${amount.repeat(3)}</div></div>`;
  const drawn = vi.spyOn(HTMLCanvasElement.prototype, "toDataURL");
  await new PrintedPages().add(document.body.firstElementChild as HTMLElement);
  const picture = drawn.mock.contexts.at(-1) as HTMLCanvasElement;
  const { data } = picture.getContext("2d")?.getImageData(picture.width - 20, 50, 1, 1) ?? {};
  expect([...(data ?? [])]).toEqual([0, 0, 0, 255]);
});
