/*
 * Asks for a PDF while `quorvane-print.js` is not available. The failure arrives later, so the log
 * is polled first, and only then can the unused callback prove anything.
 */
import { expect, test, vi } from "vitest";
import { apiNames } from "../../../src/builds/api-names";

test("a failed print is logged, and the callback is not called", async () => {
  const errors = vi.spyOn(console, "error").mockReturnValue();
  const callback = vi.fn();
  const { print } = apiNames.utils;
  print.printHtmlToPdf({ parent: document.body, fileName: "story", format: ".pdf", callback });
  await expect.poll(() => errors.mock.calls.flat().join()).toMatch(/Printing failed: .*quorvane-print.js/);
  expect(callback).not.toHaveBeenCalled();
});
