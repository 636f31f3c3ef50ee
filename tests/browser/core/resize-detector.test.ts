import { expect, test, vi } from "vitest";
import { ResizeDetector } from "#core";

const nextFrames = () =>
  new Promise((resolve) => requestAnimationFrame(() => requestAnimationFrame(resolve)));

test("changes of an element's size are told until the detector is stopped", async () => {
  document.body.innerHTML = "<div style='width: 100px'>box</div>";
  const box = document.querySelector("div") as HTMLElement;
  const told = vi.fn();
  const detector = new ResizeDetector(box, told);
  await nextFrames();
  expect(told).not.toHaveBeenCalled();
  box.style.width = "200px";
  await nextFrames();
  expect(told).toHaveBeenCalledOnce();
  detector.stop();
  box.style.width = "300px";
  await nextFrames();
  expect(told).toHaveBeenCalledOnce();
});
