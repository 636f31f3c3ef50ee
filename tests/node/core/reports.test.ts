/*
 * Follows reports from the reporter to the app. They collect for two seconds and leave as one
 * sendEvents request, while navigations and budget changes send the waiting ones at once. Hosts
 * can turn reports off, send messages of their own through notifyEvent, or receive an event
 * through widgetEvent when analytics are on. With the clock stopped, times are predictable and
 * nothing leaves until a test advances it.
 */
import { afterEach, expect, test, vi } from "vitest";
import { loadCore } from "./fresh-core";

/** Core with a fixed time. Loading takes real time, so the clock is stopped afterwards. */
async function loadCoreAtRest() {
  const core = await loadCore();
  // Months count from 0, so 2 is March. The single digits show that report times such as "3/5/2021
  // 9:7:3" are not padded.
  vi.useFakeTimers({ now: Date.UTC(2021, 2, 5, 9, 7, 3) });
  return core;
}

afterEach(() => {
  vi.useRealTimers();
});

test("reports are sent together after two seconds, under the server's names", async () => {
  const { start, requests, reporter } = await loadCoreAtRest();
  // Nothing can be sent before a start, and this report does not turn up later either.
  reporter.report({ type: "tabs", value: "before the first start" });
  start({ deviceType: "ios", lang: "en" });
  reporter.setValue({ userId: "ann", insightId: "i1", instanceId: "7" });
  reporter.report({ type: "bar-chart", value: "May" });
  // The same report again within one batch is dropped, so "May" appears once below.
  reporter.report({ type: "bar-chart", value: "May" });
  reporter.report({ type: "Quiz" });
  expect(requests()).toEqual([]);
  // Four seconds cover two sending intervals, which shows that no second, empty request follows.
  vi.advanceTimersByTime(4000);
  const report = (type: string, value: string) => ({
    type,
    eventDateTime: "3/5/2021 9:7:3",
    params: { value, insightId: "i1", instanceId: "7" },
  });
  // Types get the server's names, so "bar-chart" becomes "BarChart", and a report without a value
  // is sent with an empty one. The userId set above is not among the params.
  expect(requests()).toEqual([
    {
      protocolVersion: "2.6",
      lang: "en",
      deviceType: "ios",
      type: "sendEvents",
      eventsInfoList: [report("BarChart", "May"), report("Quiz", "")],
      ctxId: "dashboard",
    },
  ]);
});

test("a navigation sends all waiting reports at once, also if a host turned reports off", async () => {
  const { start, requests, reporter } = await loadCoreAtRest();
  start({ deviceType: "ios" });
  reporter.report({ type: "buttons", value: "a" });
  reporter.report({ type: "Navigation", value: "bills" });
  // Turning reports off drops the next "buttons" report, but the navigation after it is still
  // sent, alone in the second request.
  start({ enableNotifyEvents: false });
  reporter.report({ type: "buttons", value: "b" });
  reporter.report({ type: "Navigation", value: "cards" });
  const types = requests().map(({ eventsInfoList }) =>
    (eventsInfoList as { type: string }[]).map((it) => it.type),
  );
  expect(types).toEqual([["Button", "NavigateButton"], ["NavigateButton"]]);
});

test("a changed budget is reported at once, since the customer may leave the page", async () => {
  const { start, requests, reporter } = await loadCoreAtRest();
  start({ deviceType: "ios" });
  reporter.report({ type: "buttons", value: "a" });
  expect(requests()).toEqual([]);
  reporter.report({ type: "BudgetAmount", value: "300" });
  expect(requests()).toHaveLength(1);
});

test("a host's own message has the version of all requests, and with checkInPastEvent it is not sent twice", async () => {
  const { start, requests, quorvane } = await loadCoreAtRest();
  start({ deviceType: "ios" });
  // Three messages make two requests: the second is a repeat and is held back, while the string
  // "true" does not ask for the check, so the third goes out.
  for (const checkInPastEvent of [true, true, "true"]) {
    quorvane.notifyEvent({
      eventMessage: { type: "sendEvents", checkInPastEvent, eventInfo: { type: "Quiz" } },
    });
    // Lets each message leave in a request of its own, so that the requests can be counted.
    vi.advanceTimersByTime(2000);
  }
  expect(requests().map(({ protocolVersion }) => protocolVersion)).toEqual(["2.6", "2.6"]);
});

test("turning insights on or off is reported with the time", async () => {
  const { ConsentMessage } = await loadCoreAtRest();
  const event = new ConsentMessage();
  // The text "true" becomes "in" in the message.
  event.setOptInParam("true");
  event.setSentTime();
  expect(JSON.parse(event.getJsonMessageEvent()).eventInfo).toEqual({
    type: "opt-in",
    params: { isOptIn: "in", timestamp: "2021-03-05T09:07:03.000Z" },
  });
});

test("reports also go to the host if analytics are on", async () => {
  const { start, app, quorvane, reporter } = await loadCoreAtRest();
  start({ deviceType: "ios" });
  reporter.report({ type: "tabs" });
  quorvane.setProjectConfiguration({ analytics: true });
  reporter.report({ type: "tabs" });
  // The first report came before analytics were turned on, so the host hears of just one, and
  // without waiting for the two seconds.
  expect(app.widgetEvent.mock.calls).toEqual([[null, { eventType: "analytics" }]]);
});
