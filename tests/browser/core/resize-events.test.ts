/*
 * Drives the shared resize manager with fake timers and a fake window width. A resize starts a
 * wait of 500 ms, a further one starts it again, and `endResize` cancels it.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { settings } from "#core";
import { apiNames } from "../../../src/builds/api-names";

const manager = () => apiNames.utils.PResizeUIEventManager.getInstance();
let width = 400;

function resizeWindow(by: number) {
  width += by;
  window.dispatchEvent(new Event("resize"));
}

beforeEach(() => {
  vi.useFakeTimers();
  // The getter reads `width` at each call, so `resizeWindow` can change it before sending the
  // event.
  vi.spyOn(window, "innerWidth", "get").mockImplementation(() => width);
});

afterEach(() => {
  vi.useRealTimers();
});

test("several resizes in a row lead to one call, after the last one", () => {
  const answer = vi.fn();
  manager().setCallBack(answer);
  manager().setParams({ id: 1 });
  manager().setPayload("story");
  resizeWindow(10);
  vi.advanceTimersByTime(499);
  resizeWindow(10);
  vi.advanceTimersByTime(499);
  expect(answer).not.toHaveBeenCalled();
  // The second resize came at 499 ms, so the call is due 500 ms after that, at 999 ms, and not at
  // 500 ms.
  vi.advanceTimersByTime(1);
  expect(answer.mock.calls).toEqual([[{ id: 1, payload: "story" }]]);
  // The event is sent but the width is the same, so no second call follows.
  resizeWindow(0);
  vi.advanceTimersByTime(1000);
  expect(answer).toHaveBeenCalledOnce();
});

test("after endResize the callback is not called", () => {
  const answer = vi.fn();
  manager().setCallBack(answer);
  resizeWindow(10);
  manager().endResize();
  vi.advanceTimersByTime(1000);
  expect(answer).not.toHaveBeenCalled();
  expect(settings.getConfig("supportCollapse")).toBe(false);
});
