/*
 * A delayed callback must run once its 200 ms are up, not at 199 ms, and must never run if its
 * signal was aborted while it waited.
 */
import { expect, test, vi } from "vitest";
import { after } from "../../../src/core/tools/after";

test("a callback runs later, unless its signal was aborted", () => {
  vi.useFakeTimers();
  const steps: string[] = [];
  const ended = new AbortController();

  after(200, new AbortController().signal, () => steps.push("shown"));
  after(200, ended.signal, () => steps.push("ended"));
  ended.abort();

  vi.advanceTimersByTime(199);
  expect(steps).toEqual([]);
  vi.advanceTimersByTime(1);
  expect(steps).toEqual(["shown"]);
  vi.useRealTimers();
});
