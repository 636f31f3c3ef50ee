/*
 * Changes the width of a box and counts the reports of a `ResizeDetector`. Reports come with the
 * browser's frames, so each step waits for some before it counts.
 */
import { expect, test, vi } from "vitest";
import { ResizeDetector } from "#core";
import { find, nextFrames } from "../read-page";

test("changes of an element's size are reported until the detector is stopped", async () => {
  document.body.innerHTML = "<div style='width: 100px'>box</div>";
  const box = find("div");
  const onResize = vi.fn();
  const detector = new ResizeDetector(box, onResize);
  await nextFrames();
  // Starting to watch an element is not a change of its size, so it must not be reported.
  expect(onResize).not.toHaveBeenCalled();
  box.style.width = "200px";
  await nextFrames();
  expect(onResize).toHaveBeenCalledOnce();
  detector.stop();
  box.style.width = "300px";
  await nextFrames();
  expect(onResize).toHaveBeenCalledOnce();
});
