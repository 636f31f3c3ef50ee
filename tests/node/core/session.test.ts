/*
 * Plays sequences of starts, requests and replies, to check what a later start keeps, replaces or
 * drops. Whether the userId changes decides about headers and customer data, and callInitQuorvane
 * makes later starts wait for the first reply. The recording app shows the headers and requests it
 * got, and answer() passes replies back under their ids. Tests with fake timers load the core
 * first and stop the clock afterwards. The last ones cover bridges that are missing, incomplete or
 * empty.
 */
import { runInThisContext } from "node:vm";
import { expect, onTestFinished, test, vi } from "vitest";
import type { HostBridge, WidgetEventParams } from "#core";
import { loadCore } from "./fresh-core";

/**
 * The reply that the core makes up itself when there is no bridge to send a request.
 */
const offline = expect.objectContaining({ ok: false, status: "600" });

test("headers follow the customer and the language of each start, all others stay as they were", async () => {
  const { quorvane, start, app, requests } = await loadCore();
  const headers = () => app.sendRequestToPServer.mock.lastCall?.[0];
  const ask = () => quorvane.getInboxInsights(null);

  start({ deviceType: "ios", userId: "ann", jwt: "token-a", lang: "en", requestHeaders: { bank: "1" } });
  ask();
  const ofAnn = { bank: "1", authToken: "ann", Authorization: "Bearer token-a" };
  expect(headers()).toMatchObject(ofAnn);

  // Without a userId the customer stays the same, so the new bank header is ignored. Requests also
  // keep the first device type and context and follow only the language, although getDeviceType()
  // already says "android".
  start({ deviceType: "android", lang: "he", ctxId: "agent", requestHeaders: { bank: "2" } });
  ask();
  expect(headers()).toMatchObject(ofAnn);
  expect(requests().at(-1)).toMatchObject({ deviceType: "ios", lang: "he", ctxId: "dashboard" });
  expect(quorvane.getDeviceType()).toBe("android");

  // A new token for the same customer replaces the old one.
  start({ userId: "ann", jwt: "token-a2" });
  ask();
  expect(headers()).toMatchObject({ authToken: "ann", Authorization: "Bearer token-a2" });

  quorvane.notifyEvent({ eventMessage: { type: "sendEvents", eventInfo: { type: "Quiz" } } });
  start({ userId: "bob" });
  // The waiting event belongs to ann, so the change of customer sends it first, still with her
  // headers. Sent later, it would count as bob's.
  expect(requests().at(-1)).toMatchObject({ type: "sendEvents", eventsInfoList: [{ type: "Quiz" }] });
  expect(headers()).toMatchObject({ authToken: "ann", Authorization: "Bearer token-a2" });
  ask();
  // An exact comparison: neither ann's token nor her bank header may be left.
  expect(headers()).toEqual({ "Content-Type": expect.anything(), authToken: "bob" });

  start({ userId: "cem", requestHeaders: { bank: "3" } });
  ask();
  expect(headers()).toMatchObject({ bank: "3", authToken: "cem" });
});

test("a new customer gets no data of the previous one", async () => {
  const { quorvane, start } = await loadCore();
  const bankInfo = { accounts: [{ id: 1, name: "Savings" }, { id: 2 }] };
  start({ deviceType: "ios", userId: "ann", bankInfo, payload: { insights: [] }, params: { card: 7 } });
  start({ userId: "ann", bankInfo: { accounts: [{ id: 3 }] } });
  // The new list replaces the old one as a whole; merged item by item, the account with id 3 would
  // have kept the name "Savings".
  expect(quorvane.config.bankInfo).toEqual({ accounts: [{ id: 3 }] });
  start({ userId: "bob", enableNotifyEvents: null });
  const { deviceType, enableNotifyEvents, bankInfo: accounts, payload, params } = quorvane.config;
  // Settings of the device outlive the change of customer, and null for enableNotifyEvents leaves
  // it on.
  expect([deviceType, enableNotifyEvents]).toEqual(["ios", true]);
  // Accounts, payload and params belong to the customer and are gone, though this start did not
  // mention them.
  expect([accounts, payload, params]).toEqual([undefined, undefined, undefined]);
});

test("upper and lower case make no difference in the names of headers", async () => {
  const { quorvane, start, app } = await loadCore();
  start({
    deviceType: "ios",
    userId: "ann",
    requestHeaders: { authorization: "Bearer a", "content-type": "b" },
  });
  quorvane.getInboxInsights(null);
  start({ userId: "bob" });
  quorvane.getInboxInsights(null);
  // The host's lower-case names end up under the usual spelling, not as a second header beside it.
  // As bob has no token, a leftover "authorization" would show up in his exact list.
  expect(app.sendRequestToPServer.mock.calls.map(([headers]) => headers)).toEqual([
    { "Content-Type": "b", authToken: "ann", Authorization: "Bearer a" },
    { "Content-Type": expect.stringContaining("json"), authToken: "bob" },
  ]);
});

test("a start during the first one's request waits for its reply", async () => {
  const { start, answer, requests, quorvane } = await loadCore();
  const heard: string[] = [];
  start({ deviceType: "ios", callInitQuorvane: "1" }, () => heard.push("first"));
  start({ lang: "he" }, () => heard.push("second"));
  // The waiting start has not touched the configuration yet; its language is applied only after
  // the reply.
  expect(quorvane.config.lang).toBeUndefined();
  answer({ ok: true });
  expect(heard).toEqual(["first", "second"]);
  expect(requests()).toHaveLength(1);
});

test("if the reply to the first start is lost, a later start sends the request again", async () => {
  const { start, answer, requests } = await loadCore();
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const heard: string[] = [];
  start({ deviceType: "ios", callInitQuorvane: "true" }, () => heard.push("first"));
  // After eleven seconds the first request no longer holds up others, so the next start sends its
  // own.
  vi.advanceTimersByTime(11_000);
  start({}, () => heard.push("second"));
  expect(requests().map(({ type }) => type)).toEqual(["initQuorvane", "initQuorvane"]);
  // Answers the second request, which serves both starts in their order. The late reply to the
  // first one must not run the callbacks again.
  answer({ ok: true });
  answer({ ok: true }, 0);
  expect(heard).toEqual(["first", "second"]);
});

test("a waiting start that fails does not stop the others", async () => {
  const { start, answer } = await loadCore();
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const heard: string[] = [];
  start({ deviceType: "ios", callInitQuorvane: true });
  start({}, () => {
    throw new Error("no such widget");
  });
  start({}, () => heard.push("third"));
  answer({ ok: true });
  expect(heard).toEqual(["third"]);
  // The exception is thrown again from a timer, so it still surfaces as an error without keeping
  // the third start from running.
  expect(() => vi.runOnlyPendingTimers()).toThrow("no such widget");
});

test("an app may reply before its method returns", async () => {
  const { start, app, quorvane } = await loadCore();
  // The reply arrives while the request is still being sent, so the core must have stored the
  // callbacks before it calls the app.
  app.sendRequestToPServer.mockImplementation((_headers, _request, id) => {
    quorvane.handlePServerResponse({ ok: true }, id);
  });
  const heard: string[] = [];
  start({ deviceType: "web", callInitQuorvane: true }, () => heard.push("first"));
  start({}, () => heard.push("second"));
  expect(heard).toEqual(["first", "second"]);
});

test("after a refused first start the next one starts again, and pending replies still arrive", async () => {
  const { start, answer, requests, quorvane } = await loadCore();
  const heard: string[] = [];
  const first = { deviceType: "ios", callInitQuorvane: true, userId: "ann" };
  // The failure callback sends a request of its own while the first start is being cleaned up; its
  // pending reply must survive that.
  start(first, undefined, () => {
    heard.push("refused");
    quorvane.getInboxInsights(null, () => heard.push("insights"));
  });
  start({ lang: "he" }, () => heard.push("started"));
  answer({ ok: false }, 0);
  // The waiting start takes over the role of the first one after the refusal, so it sends
  // initQuorvane itself, after the request made in the callback.
  expect(requests().map(({ type }) => type)).toEqual(["initQuorvane", "getInboxInsights", "initQuorvane"]);
  answer({ ok: true }, 1);
  answer({ ok: true }, 2);
  expect(heard).toEqual(["refused", "insights", "started"]);
});

test("a later start keeps the values that it does not set, except the choices for one story", async () => {
  const { start, quorvane, app } = await loadCore();
  start({ theme: { brandColor: "red" }, teaserVariablesPayload: { month: 1, account: 2 } });
  start({
    theme: { headerColor: "blue" },
    pDelegate: { widgetEvent() {} },
    teaserVariablesPayload: { month: 3 },
  });
  expect(quorvane.config).toMatchObject({ theme: { brandColor: "red", headerColor: "blue" } });
  // Unlike the theme, these choices are not merged: the account from the first start is gone. A
  // start without any removes the key altogether.
  expect(quorvane.config.teaserVariablesPayload).toEqual({ month: 3 });
  start({});
  expect(quorvane.config).not.toHaveProperty("teaserVariablesPayload");
  expect(quorvane.getJSBridge()).toBe(app);
});

test("without a bridge requests fail, which is logged once", async () => {
  const { start, quorvane } = await loadCore();
  const log = vi.spyOn(console, "error").mockReturnValue();
  const onFailure = vi.fn();
  // An explicit undefined overrides the app that the start helper would pass by default.
  start({ pDelegate: undefined, deviceType: "ios", callInitQuorvane: true }, undefined, onFailure);
  quorvane.getInboxInsights(null, undefined, onFailure);
  quorvane.sendWidgetEvent(null, {});
  expect(onFailure.mock.calls).toEqual([[offline], [offline]]);
  // Three calls had no bridge to go to, but one line in the log is enough.
  expect(log).toHaveBeenCalledOnce();
});

// The log quotes just the fields that decide about success, so a reply with nothing but insights
// appears as {}.
test.each([
  [{ insights: [] }, /'getInboxInsights' says neither "ok": true nor "status": "200", but \{\}/],
  [{ ok: "true" }, /but \{"ok":"true"\}/],
  [{ ok: false, status: "600" }, /but \{"ok":false,"status":"600"\}/],
  ["<html>", /'getInboxInsights' is not JSON/],
])("the reply %j is a failure, and one line of the log says why", async (reply, reason) => {
  const { start, answer, quorvane, app } = await loadCore();
  const log = vi.spyOn(console, "error").mockReturnValue();
  start({ deviceType: "ios" });
  quorvane.getInboxInsights(null);
  answer(reply);
  expect(app.sessionError).toHaveBeenCalledOnce();
  expect(log.mock.calls).toEqual([[expect.stringMatching(reason)]]);
});

test("the log names a method that the host's bridge lacks", async () => {
  const { start, quorvane, endSession } = await loadCore();
  const log = vi.spyOn(console, "error").mockReturnValue();
  start({ pDelegate: { sendRequestToPServer() {} } as unknown as HostBridge });
  quorvane.sendWidgetEvent(null, {});
  endSession();
  // One line for each missing method: sendWidgetEvent needs widgetEvent, and endSession needs
  // sessionEnded.
  const lines = ["widgetEvent", "sessionEnded"].map((method) => [expect.stringContaining(`'${method}'`)]);
  expect(log.mock.calls).toEqual(lines);
});

test("a host whose bridge is an empty map gets the event delegate of its page", async () => {
  const { start, quorvane } = await loadCore();
  // Run as a script, the class becomes a global name that all modules can see, but not a property
  // of globalThis; declared in this module it would stay private to it.
  runInThisContext("class EventDelegate { widgetEvent(widget, params) { params.isHeard = true } }");
  const params: WidgetEventParams = {};
  start({ pDelegate: {} as HostBridge });
  quorvane.sendWidgetEvent(null, params);
  // The delegate got the caller's own params object, so its mark is visible here.
  expect(params).toEqual({ isHeard: true });
});
