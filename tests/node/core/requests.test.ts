/*
 * Calls quorvane's request methods and looks at what reaches the app, then answers as the app
 * would. A request leaves with an id, and a reply under that id ends it once, as a success or a
 * failure. Timeouts, exceptions in callbacks and replies in the wrong order must not break this.
 * loadCore gives each test a core of its own, so no ids or settings carry over.
 */
import { expect, onTestFinished, test, vi } from "vitest";
import { loadCore } from "./fresh-core";

const insight = { id: "7", insightId: "i7" };

// Each row has a method, its arguments and the fields expected beyond the common ones. A required
// key may hold null, as getInsightDetails shows; it just has to be present.
test.each([
  ["getInsights", [{ bank: 1 }, undefined, undefined, true], { bankInfo: { bank: 1 }, autoGenerate: true }],
  ["getInsights", ["b", undefined, undefined, null], { bankInfo: "b" }],
  ["getInsightStory", [{ ...insight }], { ...insight, servletName: "/story/" }],
  ["getInsightDetails", [{ insightId: null }], { insightId: null }],
  ["getInsightStoryData", [insight], {}],
  ["getInsightMessages", ["ignored"], { type: "messageHistory" }],
  [
    "getQueryData",
    [{ queryName: "q", queryParams: [], lang: "he" }],
    { lang: "he", type: "getStoryQueryData" },
  ],
  ["setBudgetSettings", [{ key: "food" }], { settings: { key: "food" } }],
  ["getBudgetsCategories", [], {}],
  ["initQuorvane", [], { mode: "demo" }],
] as const)("%s sends its request", async (name, args, fields) => {
  const { quorvane, start, requests } = await loadCore();
  start({ deviceType: "ios", lang: "en", mode: "demo" });
  (quorvane[name] as (...args: readonly unknown[]) => void)(...args);
  const common = { protocolVersion: "2.6", lang: "en", deviceType: "ios", type: name };
  // The context depends on the method: getInsights alone among these rows has its own.
  const ctxId = name === "getInsights" ? "sampleTopRelevant" : "dashboard";
  // The row's fields come after the common ones and so replace them: getQueryData expects the type
  // "getStoryQueryData" and its own language "he" in place of the configured "en".
  expect(requests()).toEqual([expect.objectContaining({ ...common, ...fields, ctxId })]);
});

test("a request without a required key throws an error that shows how to call it", async () => {
  const { quorvane, start, requests } = await loadCore();
  start({ deviceType: "ios" });
  const incomplete = { id: "7" };
  expect(() => quorvane.getInsightStory(incomplete)).toThrow(
    "quorvane.getInsightStory(): Usage: getInsightStory(id, insightId)",
  );
  expect(() => quorvane.getInsightDetails({})).toThrow("Usage: getInsightDetails(userId, insightId)");
  // The servlet name is written into the caller's own object, and before the keys are checked, so
  // it is there even though the call threw.
  expect(incomplete).toHaveProperty("servletName", "/story/");
  expect(requests()).toEqual([]);
});

test("a story's own request is filled in from the configuration", async () => {
  const { quorvane, start, requests } = await loadCore();
  start({ deviceType: "ios", userId: "u1", lang: "en" });
  // Empty texts are filled from the configuration under the same key, also in nested maps: userId
  // becomes "u1" and inner.lang "en". Lists stay as they are, and null becomes an empty map.
  quorvane.callQuorvaneAPI("payBill", { userId: "", inner: { lang: "", amount: 5 }, list: [1], none: null });
  expect(requests()).toEqual([
    {
      type: "payBill",
      userId: "u1",
      inner: { lang: "en", amount: 5 },
      list: [1],
      none: {},
      ctxId: "dashboard",
    },
  ]);
  expect(() => quorvane.callQuorvaneAPI("", {})).toThrow("apiName or apiBody is not defined");
});

// Either sign is enough: ok as true or "1", or a status of 200 or 201, as a number or as text. So
// "200" outweighs ok: false, but the text "true" is no success.
test.each([
  [{ ok: true }, true],
  [{ ok: "1" }, true],
  [{ status: 200 }, true],
  [{ status: 201 }, true],
  [{ ok: false, status: "200" }, true],
  [{ ok: "true" }, false],
  [{ ok: false, status: "600" }, false],
  [null, false],
  ["no JSON", false],
])("the reply %j counts as a success: %s", async (reply, isSuccess) => {
  const { quorvane, start, answer, app } = await loadCore();
  start({ deviceType: "ios" });
  const onSuccess = vi.fn();
  const onFailure = vi.fn();
  quorvane.getInboxInsights(null, onSuccess, onFailure);
  answer(reply);
  // A failure is heard twice, by the request's own callback and by the app's sessionError.
  expect([onSuccess, onFailure, app.sessionError].map((heard) => heard.mock.calls.length)).toEqual(
    isSuccess ? [1, 0, 0] : [0, 1, 1],
  );
});

test("a request fails after a minute without a reply, unless apps may leave it unanswered", async () => {
  vi.useFakeTimers();
  // Registered at once, so the real clock comes back even if an expectation below fails.
  onTestFinished(() => void vi.useRealTimers());
  const { quorvane, start, answer, app } = await loadCore();
  start({ deviceType: "ios" });
  const [onSuccess, onFailure, unheard] = [vi.fn(), vi.fn(), vi.fn()];
  quorvane.getInboxInsights(null, onSuccess, onFailure);
  // Ratings are a kind of request that apps may leave unanswered, so its failure callback must
  // stay silent.
  quorvane.updateInsightRating({ id: "7", rating: 3 }, undefined, unheard);
  vi.advanceTimersByTime(59_999);
  expect(onFailure).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  // This reply comes after the timeout and must not turn the failure into a success.
  answer({ ok: true }, 0);
  expect([onSuccess, onFailure, unheard].map((heard) => heard.mock.calls)).toEqual([[], [["timeout"]], []]);
  expect(app.sessionError).toHaveBeenCalledExactlyOnceWith("timeout");
});

test("a reply that can't be used ends as a failure", async () => {
  const log = vi.spyOn(console, "error").mockReturnValue();
  const { quorvane, start, answer } = await loadCore();
  start({ deviceType: "ios" });
  const failure = new Error("no list");
  const onFailure = vi.fn();
  quorvane.getInboxInsights(
    null,
    () => {
      throw failure;
    },
    onFailure,
  );
  answer({ ok: true });
  // The callback's own exception becomes the reason of the failure, so the caller learns that its
  // data were not used.
  expect(onFailure.mock.calls).toEqual([[failure]]);
  expect(log.mock.calls).toEqual([[expect.stringContaining("no list")]]);
});

test("two requests in the same millisecond each get their own reply once", async () => {
  // With the time frozen, ids made from the time alone would be equal and the replies would get
  // mixed up.
  vi.spyOn(Date, "now").mockReturnValue(1_600_000_000_000);
  const { quorvane, start, answer } = await loadCore();
  start({ deviceType: "ios" });
  const [first, second] = [vi.fn(), vi.fn()];
  quorvane.getInsightRating({ id: "1" }, first);
  quorvane.getInsightRating({ id: "2" }, second);
  // The replies arrive in reverse order, and the last one repeats an id that has already been
  // answered; it must not call first again.
  answer({ ok: true, rating: 2 }, 1);
  answer({ ok: true, rating: 1 }, 0);
  answer({ ok: true, rating: 3 }, 0);
  expect(first).toHaveBeenCalledExactlyOnceWith({ ok: true, rating: 1 });
  expect(second).toHaveBeenCalledExactlyOnceWith({ ok: true, rating: 2 });
});
