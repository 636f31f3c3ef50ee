/*
 * Exercises EventDelegate, the link between the widgets and their host, for the different device
 * types, and checks what reaches the app, a server or the page. Fake app objects on window write
 * messages into sent, and a small widget class writes its configs into starts. A test begins with
 * an Android start and empty lists, and usually starts again with the device type or settings it
 * needs. Requests leave through quorvane, and replies come back with the id of their request. On
 * the web, taps and closed stories show up as further starts.
 */
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import {
  encodeBase64,
  logger,
  logLevels,
  quorvane,
  type StartConfig,
  type WidgetEventParams,
  widgetFactory,
} from "#core";
import { EventDelegate } from "../../../host/event-delegate";

/** The messages that the app has received. */
let sent: unknown[][] = [];
/** The widgets that were started in the page. */
let starts: StartConfig[] = [];

class Master {
  constructor(readonly config: StartConfig) {}
  start(element: Element) {
    element.insertAdjacentHTML("beforeend", '<div id="quorv-responsive-container"></div>');
    // Stores the element that was really used in place of the host's el, which may be a selector
    // or missing, so tests can compare where a widget opened.
    starts.push({ ...this.config, el: element });
  }
  findWidget(type: string) {
    return type === this.config.widgetType ? this : undefined;
  }
}

/**
 * Makes a function that notes its name and its arguments as one message. Text that holds JSON is
 * parsed first, so expectations can compare objects; other text, such as "timeout", stays as it
 * is.
 */
const record =
  (name: string) =>
  (...values: unknown[]) =>
    sent.push([name, ...values.map((value) => (typeof value === "string" ? readJson(value) : value))]);

function readJson(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return text;
  }
}

const androidMethods = [
  "sessionEnded",
  "sessionError",
  "navigateToPage",
  "sendRequestToPServer",
  "quorvaneEvent",
];

// Android gets one method for each kind of message, while the other hosts get a single function
// for all of them.
Object.assign(window, {
  EventDelegate,
  webkit: { messageHandlers: { quorvaneApple: { postMessage: record("apple") } } },
  QuorvaneAndroid: Object.fromEntries(androidMethods.map((name) => [name, record(name)])),
  ReactNativeWebView: { postMessage: record("react") },
  QuorvWidget: { widgetEventHandler: record("wrapper") },
});

/**
 * The test's config comes last, so it can replace the user and the language.
 */
const start = (config: StartConfig) => quorvane.startWidget({ userId: "anna", lang: "en", ...config });
const bridge = () => quorvane.getJSBridge() as EventDelegate;
/**
 * Changes the address without loading the page and without a new history entry, which close()
 * would otherwise have to step over.
 */
const visit = (query: string) => history.replaceState(null, "", `?${query}`);

/** Closes the story. The browser goes back in its history a moment later. */
async function close(config?: StartConfig) {
  // The listener is added before the session ends, so the event can't be missed, and it removes
  // itself after one call. If the delegate didn't go back in history, the test would wait here
  // until it times out.
  const isBack = new Promise((resolve) => addEventListener("popstate", resolve, { once: true }));
  bridge().sessionEnded(config);
  await isBack;
}

beforeEach(() => {
  vi.spyOn(console, "log").mockReturnValue();
  widgetFactory.registerWidget("master", { widgetClass: Master });
  document.body.innerHTML = '<div id="quorv-widget-container"></div>';
  visit("");
  // quorvane is shared by all tests, so a server configured by an earlier web test would still be
  // used.
  delete quorvane.config.pserverUrl;
  start({ deviceType: "android", isPayload: false });
  // The lists are emptied after the start above, so starts[0] is the first start that a test makes
  // itself.
  sent = [];
  starts = [];
});

const offline = { status: "600", statusMessage: expect.stringContaining("network error") };

/**
 * The tests name only the insight; type and ctxId are added on the way to the app.
 */
const request = expect.objectContaining({ type: "getInsightDetails", insightId: "7", ctxId: "dashboard" });
/**
 * The id differs between requests, so only its form is compared, which is that of Base64 text.
 */
const requestId = expect.stringMatching(/^[\w+/]+=*$/);
const envelope = { requestData: request, requestId };
const requestString = "sendRequestToPServer";

// Android gets the request and its id as two arguments, and the others get one object. The
// wrapper's object also has headers, in which the user's id serves as authToken.
test.each([
  ["android", [requestString, request, requestId]],
  ["ios", ["apple", { sender: "quorvane", requestType: requestString, requestInformation: envelope }]],
  ["RN", ["react", { requestString, ...envelope }]],
  [
    "RJS",
    [
      "wrapper",
      {
        requestHeaders: expect.objectContaining({ authToken: "anna" }),
        json: envelope,
        requestString,
        requestId,
      },
    ],
  ],
])("on %s a request reaches the app in the form that it expects", (deviceType, message) => {
  start({ deviceType });
  quorvane.getInsightDetails({ insightId: "7" });
  expect(sent).toEqual([message]);
});

test.each<[string, "callAndroidBridge" | "callIphoneBridge" | "sendAjaxRequest"]>([
  ["android", "callAndroidBridge"],
  ["ios", "callIphoneBridge"],
  ["web", "sendAjaxRequest"],
])("on %s a host's own %s sends the requests", (deviceType, method) => {
  start({ deviceType });
  // Replaces the method on the delegate in use. The empty list of messages below shows that
  // requests go through this method and not around it. The bridges get the envelope with the id,
  // the web method the bare request.
  const own = vi.spyOn(bridge(), method).mockReturnValue();
  quorvane.getInsightDetails({ insightId: "7" });
  expect(own).toHaveBeenCalledOnce();
  expect(own.mock.lastCall).toContainEqual(deviceType === "web" ? request : envelope);
  expect(sent).toEqual([]);
});

test("an older iOS web view gets the message in the address of a frame", async () => {
  const frames: string[] = [];
  // The frame is in the page only for a moment, so its address is collected when it is added.
  // Looking for it later finds nothing, as the last check shows.
  const observer = new MutationObserver((changes) => {
    for (const { addedNodes } of changes)
      for (const node of addedNodes) frames.push((node as HTMLIFrameElement).src);
  });
  // Without subtree, only nodes added directly under the html element are seen.
  observer.observe(document.documentElement, { childList: true });
  start({ deviceType: "ios" });
  bridge().sessionEnded({ widgetType: "teaser-widget" });
  await expect.poll(() => frames).toHaveLength(1);
  // The address holds the name of the message, a slash and then the JSON in percent-encoding.
  const [, name, json] = /^quorvane:\/\/(\w+)\/(.*)$/.exec(frames[0] ?? "") ?? [];
  expect(name).toBe("sessionEnded");
  expect(readJson(decodeURIComponent(json ?? ""))).toEqual({
    requestData: { requestString: "sessionEnded", widgetType: "teaser-widget" },
  });
  expect(document.querySelectorAll("iframe")).toHaveLength(0);
});

test.each([
  ["android", "QuorvaneAndroid", undefined],
  ["android", "QuorvaneAndroid.sendRequestToPServer", { sessionError() {} }],
  ["RN", "ReactNativeWebView", undefined],
  ["RN", "ReactNativeWebView.postMessage", {}],
  ["Angular", "QuorvWidget", undefined],
])("on %s without '%s' requests fail, and the reason is logged once", (deviceType, name, app) => {
  const log = vi.spyOn(console, "error").mockReturnValue();
  // Only the part before the dot is a global. It becomes undefined as a whole, or an object that
  // lacks the method the request needs.
  vi.stubGlobal(String(name.split(".")[0]), app);
  const onFailure = vi.fn();
  start({ deviceType });
  for (const insightId of ["7", "8"]) quorvane.getInsightDetails({ insightId }, undefined, onFailure);
  expect(onFailure.mock.calls).toEqual([
    [expect.objectContaining(offline)],
    [expect.objectContaining(offline)],
  ]);
  // Two requests fail, but the missing name is logged once.
  expect(log.mock.calls).toEqual([[expect.stringContaining(`'${name}'`)]]);
});

// In these rows, a server named in the page's address is asked if it belongs to the page itself or
// if the host has configured exactly the same address. Another path on the configured server is
// not enough.
test.each([
  [
    "sends nothing to a server that only the address of the page names",
    "https://else.example/execute",
    undefined,
    false,
  ],
  [
    "sends requests to a server that the host has configured too",
    "https://api.bank.example/execute",
    "https://api.bank.example/execute",
    true,
  ],
  [
    "sends nothing to another address of that server",
    "https://api.bank.example/moved?to=https://else.example",
    "https://api.bank.example/execute",
    false,
  ],
  ["sends requests to its own server", "/execute", undefined, true],
])("a web page %s", (_what, address, pserverUrl, isAsked) => {
  vi.spyOn(console, "error").mockReturnValue();
  // The reply never arrives, so the test sees only whether a request was made and where it went.
  const fetch = vi.spyOn(window, "fetch").mockReturnValue(new Promise(() => {}));
  visit(`isPredefined=false&pserverUrl=${address}`);
  start({ deviceType: "web", jwt: "secret", pserverUrl });
  const onFailure = vi.fn();
  quorvane.getInsightDetails({ insightId: "7" }, undefined, onFailure);
  expect(fetch.mock.calls.map(([url]) => url)).toEqual(isAsked ? [address] : []);
});

// Nothing is asked without a server, and isPredefined=true in the address prevents requests even
// when one is configured.
test.each([
  ["", "/execute", ["/execute"]],
  ["", undefined, []],
  ["isPredefined=true", "/execute", []],
])(
  "a web page with '%s' in its address, started for the server '%s', asks %j",
  (query, pserverUrl, asked) => {
    const fetch = vi.spyOn(window, "fetch").mockReturnValue(new Promise(() => {}));
    visit(query);
    start({ deviceType: "web", pserverUrl });
    quorvane.getInsightDetails({ insightId: "7" });
    expect(fetch.mock.calls.map(([url]) => url)).toEqual(asked);
  },
);

test("a web page logs which request got a reply that is not JSON", async () => {
  const log = vi.spyOn(console, "error").mockReturnValue();
  // Creates a new Response for each call, because a body can be read only once.
  vi.spyOn(window, "fetch").mockImplementation(async () => new Response("<html>"));
  visit("isPredefined=false&pserverUrl=/execute");
  start({ deviceType: "web" });
  // The promise's resolve is passed as the failure callback, so the test goes on once the request
  // has failed.
  await new Promise((resolve) => quorvane.getInsightDetails({ insightId: "7" }, undefined, resolve));
  expect(log.mock.calls).toEqual([[expect.stringContaining("'getInsightDetails' with JSON")]]);
});

test("with a 'replyTimeout' of 0 a web page waits for its server without a limit", async () => {
  quorvane.setProjectConfiguration({ replyTimeout: 0 });
  // The configuration is shared, so later tests would otherwise wait without a limit too.
  onTestFinished(() => quorvane.setProjectConfiguration({ replyTimeout: 60_000 }));
  vi.spyOn(window, "fetch").mockImplementation(async (_url, request) => {
    await new Promise((resolve) => setTimeout(resolve, 100));
    // If 0 were taken as a time limit of no milliseconds, the signal would be aborted by now and
    // this line would fail the request.
    request?.signal?.throwIfAborted();
    return new Response('{ "ok": true }');
  });
  visit("isPredefined=false&pserverUrl=/execute");
  start({ deviceType: "web" });
  // The promise hands over resolve and reject, which is the order of the success and failure
  // callbacks. A failed request rejects and so fails the test.
  const reply = new Promise((...ends) => quorvane.getInsightDetails({ insightId: "7" }, ...ends));
  expect(await reply).toEqual({ ok: true });
});

test("an unknown device type throws an error that names it", () => {
  start({ deviceType: "desktop" });
  // The start itself accepts the unknown type; the error comes with the first request.
  expect(() => quorvane.getInsightDetails({ insightId: "7" })).toThrow("invalid deviceType 'desktop'");
});

test("the app replies in Base64, and is told if a reply can't be read", () => {
  const onSuccess = vi.fn();
  const onFailure = vi.fn();
  const ask = () => {
    quorvane.getInsightDetails({ insightId: "7" }, onSuccess, onFailure);
    // Takes the request out of the list and returns its id, so that only the message about the
    // unreadable reply is left at the end.
    return String(sent.pop()?.[2]);
  };
  // The Hebrew letters and the emoji need several bytes each, so the reply is readable only if the
  // decoded bytes are treated as UTF-8.
  bridge().handlePServerResponse(encodeBase64('{"ok":true,"title":"שכר 🎉"}'), ask());
  expect(onSuccess).toHaveBeenCalledWith({ ok: true, title: "שכר 🎉" });
  const log = vi.spyOn(console, "error").mockReturnValue();
  bridge().handlePServerResponse("%%%", ask());
  expect(log.mock.calls).toEqual([[expect.stringContaining("'getInsightDetails' is not JSON in Base64")]]);
  expect(onFailure).toHaveBeenCalledWith(expect.objectContaining({ status: "600" }));
  expect(sent).toEqual([["sessionError", { requestString: "sessionError", data: expect.any(String) }, null]]);
});

// An object or JSON text with a status reaches the app with that status. Other text, nothing at
// all and an Error object become the general error with status 600.
test.each([
  [{ status: "500" }, { status: "500" }],
  ['{"status":"500"}', { status: "500" }],
  ["timeout", offline],
  [undefined, offline],
  [new Error("lost"), offline],
])("the app gets the error %j", (error, expected) => {
  bridge().sessionError(error);
  expect(sent).toEqual([["sessionError", { requestString: "sessionError", data: expect.any(String) }, null]]);
  // The data is JSON inside JSON: record has parsed the outer text, and the inner one is still a
  // string.
  expect(readJson(Object(sent[0]?.[1]).data)).toEqual(expected);
});

const tap = {
  eventType: "teaserClick",
  insightId: "7",
  clickedTeaser: document.createElement("div"),
  widget: new Master({}),
};
// Makes the event circular. JSON.stringify throws on such a loop, so the element and the widget
// have to be taken out before the event is sent.
Object.assign(tap.clickedTeaser, { widget: tap });
const budgets = { actionType: "externalNavigation", navigateTarget: "manageBudget" };

test.each<[string, WidgetEventParams, unknown[]]>([
  ["a tapped teaser", tap, ["quorvaneEvent", { data: { eventType: "teaserClick", insightId: "7" } }]],
  [
    "a change of budgets",
    { eventType: "refreshInsights" },
    ["quorvaneEvent", { data: { eventType: "refreshInsights" } }],
  ],
  [
    "a navigation to another page",
    { requestString: "navigateToPage", data: budgets },
    ["navigateToPage", { data: budgets }],
  ],
  [
    "an action of the app's own",
    { data: { actionType: "pay" } },
    ["quorvaneEvent", { data: { actionType: "pay" } }],
  ],
  [
    "a request of a story",
    {
      requestString: "callQuorvaneAPI",
      data: { actionType: "callQuorvaneAPI", apiName: "stop", apiBody: { userId: "" } },
    },
    ["sendRequestToPServer", { type: "stop", userId: "anna" }, requestId],
  ],
])("the app gets an event for %s", (_what, params, [method, data, ...rest]) => {
  quorvane.sendWidgetEvent(null, params);
  // Only the outer object may have more keys. The inner data has to match exactly, so a leftover
  // clickedTeaser or widget would fail the first case.
  expect(sent).toEqual([[method, expect.objectContaining(data), ...rest]]);
});

test("a request of a story has the ids of that story, whatever was opened since", () => {
  // This config has no userId, so "anna" comes from the general settings, while the language and
  // both ids come from the story, although insight 8 was started after it.
  const block = { story: { startConfig: { lang: "he", insightId: "7", instanceId: "seven" } } };
  start({ lang: "en", insightId: "8", params: { month: 5 } });
  // The params already have a value, so the month of the latest start must not replace it.
  const apiBody = { userId: "", lang: "", insightId: "", instanceId: "", params: "none" };
  const data = { actionType: "callQuorvaneAPI", apiName: "stop", apiBody };
  quorvane.sendWidgetEvent(block, { requestString: "callQuorvaneAPI", data });
  const expected = { userId: "anna", lang: "he", insightId: "7", instanceId: "seven", params: "none" };
  expect(sent).toEqual([["sendRequestToPServer", expect.objectContaining(expected), requestId]]);
});

// A reply counts as failed if ok is false or if it has a status like "500". One with neither key,
// such as the received case, counts as a success.
test.each([
  [{ ok: false }, 1],
  [{ status: "500" }, 1],
  [{ ok: true }, 0],
  [{ status: "success" }, 0],
  [{ received: "yes" }, 0],
])("a customer whose answer gets the reply %j sees %i alerts", (reply, count) => {
  document.body.innerHTML = "<div id='quorv-responsive-container'>Widgets</div>";
  start({});
  const data = { actionType: "callQuorvaneAPI", apiName: "keep", apiBody: { userId: "" } };
  quorvane.sendWidgetEvent(null, { requestString: "callQuorvaneAPI", data });
  quorvane.handlePServerResponse(reply, sent[0]?.[2] as string);
  expect(document.querySelectorAll("[role=alert]")).toHaveLength(count);
});

test("on the web a tapped teaser opens in the page, and closing its story returns to the teasers", async () => {
  // The view named in the address decides which list opens when the story is closed.
  visit("teasersView=Carousel");
  start({ deviceType: "web" });
  quorvane.sendWidgetEvent(null, { ...tap, payload: { insights: [] } });
  const container = document.querySelector("#quorv-widget-container");
  // The first start is the one above, the second the tapped story and the third the list after
  // closing. The payload of the teasers must not reach the story, which would take it for its own
  // data.
  expect(starts[1]).toMatchObject({ widgetType: "story-widget", insightId: "7", lang: "en", el: container });
  for (const name of ["payload", "clickedTeaser"]) expect(starts[1]).not.toHaveProperty(name);
  // Hands in the story's payload and a true filter. The list takes over neither: it starts without
  // a payload and with filter false.
  await close({ ...starts[1], payload: { story: {} }, filter: true });
  expect(starts[2]).toMatchObject({ widgetType: "teaser-widget-carousel", filter: false, el: container });
  expect(starts[2]).not.toHaveProperty("payload");
});

test("without an element for widgets, a story opens in the element of the latest start", async () => {
  document.body.innerHTML = '<header>Bank</header><main id="insights"></main>';
  start({ deviceType: "web", el: "#insights" });
  quorvane.sendWidgetEvent(null, { ...tap });
  await close(starts[1]);
  // The page has no container for widgets here, so the list, the story and the list after it all
  // use the host's element.
  expect(starts.map(({ el }) => Object(el).id)).toEqual(["insights", "insights", "insights"]);
});

test("an action opens its story where the widgets are, and closing it returns to those of the start", async () => {
  const el = document.querySelector("#quorv-widget-container") as Element;
  start({ deviceType: "web", widgetType: "teaser-widget-carousel", el });
  quorvane.sendWidgetEvent(null, { data: { actionType: "openStory", payload: { insightId: "8" } } });
  expect(starts[1]).toMatchObject({ widgetType: "story-widget", insightId: "8", el });
  await close(starts[1]);
  // The address names no view in this test, so the carousel can only come from the widgetType of
  // the first start.
  expect(starts[2]).toMatchObject({ widgetType: "teaser-widget-carousel", el });
});

test.each([
  [1, true],
  [60, false],
])(
  "after %i minutes in a story, the list that was fetched before is shown again: %s",
  async (minutes, isShown) => {
    const list = { insights: [] };
    vi.spyOn(quorvane, "getInboxInsights").mockImplementation((_bank, onSuccess) =>
      onSuccess?.(list as never),
    );
    start({ deviceType: "web", widgetType: "teaser-widget" });
    quorvane.sendWidgetEvent(null, { ...tap });
    // Read before the clock is replaced, so the moved time counts from the real one.
    const now = Date.now();
    vi.spyOn(Date, "now").mockReturnValue(now + minutes * 60_000);
    await close(starts[1]);
    // After 1 minute the fetched list is reused as the payload. After 60 minutes it is too old,
    // and the widget starts without one.
    expect(starts[2]?.payload).toEqual(isShown ? list : undefined);
  },
);

test("a page that requests the data of its widgets opens only the one that was tapped last", () => {
  // Keeps the answers back by insight, so the test can decide when each of them arrives.
  const replies = new Map<unknown, (reply: object) => void>();
  vi.spyOn(quorvane, "getInsightDetails").mockImplementation(({ insightId }, onSuccess) => {
    replies.set(insightId, (reply) => onSuccess?.(reply as never));
  });
  // Fails at once. The budgets must open all the same, just without fetched data.
  vi.spyOn(quorvane, "getBudgetsCategories").mockImplementation((_onSuccess, onFailure) => onFailure?.());
  start({ deviceType: "web", isPayload: true });
  for (const insightId of ["7", "8"]) quorvane.sendWidgetEvent(null, { eventType: "teaserClick", insightId });
  // Arrives after insight 8 was tapped, so it is ignored. Otherwise the list of starts below would
  // have an extra entry for insight 7.
  replies.get("7")?.({ story: "seven" });
  replies.get("8")?.({ story: "eight" });
  quorvane.sendWidgetEvent(null, { data: { ...budgets, payload: { trend: "major" }, insightId: "9" } });
  expect(starts.slice(1)).toMatchObject([
    { insightId: "8", payload: { story: "eight" } },
    { widgetType: "manage-budgets", params: { trend: "major" }, insightId: "9" },
  ]);
});

test("the log contains neither the customer's id nor texts of cards and feedback", () => {
  const log = vi.spyOn(console, "log").mockReturnValue();
  logger.setDebugMode(logLevels.VERBOSE);
  quorvane.callQuorvaneAPI("stop", { userId: "", reason: "moved" });
  quorvane.updateInsightFeedback({ id: "7", feedback: "My salary is late" });
  quorvane.sendWidgetEvent(null, { ...tap, userId: "anna" });
  quorvane.sendWidgetEvent(null, { insightId: "7", payload: { insights: [{ text: "Your salary" }] } });
  const requestHeaders = { Authorization: "Bearer token-of-a" };
  bridge().sessionError({ status: "401", userId: "anna", jwt: "token-of-a", requestHeaders });
  // The log level is shared, so it is set back before the checks, which could throw.
  logger.setDebugMode(logLevels.ERROR);
  const text = log.mock.calls.join("\n");
  // Shows that the log was written at all. With an empty log, the next check would pass without
  // proving anything.
  expect(text).toContain("moved");
  expect(text).not.toMatch(/anna|salary|token/);
});

// URL parsing drops the leading space and the line break, so the first address is a javascript:
// one although the word is split in the text.
test.each([
  [" java\nscript:document.title='stolen'", "javascript:"],
  ["data:text/html,<script>steal()</script>", "data:"],
  [undefined, "names none"],
])("the address %j is not opened", (navigateTarget, reason) => {
  const log = vi.spyOn(console, "error").mockReturnValue();
  quorvane.sendWidgetEvent(null, { data: { actionType: "externalNavigationUrl", navigateTarget } });
  expect(log).toHaveBeenCalledWith(expect.stringContaining(reason));
});

test("hosts of the second build are told from which insight a story opens the budgets", async () => {
  // Loaded inside the last test because it changes the global EventDelegate. At the top, it would
  // affect the tests above as well.
  await import("../../../src/builds/second/event-delegate");
  const { EventDelegate: SecondDelegate } = globalThis as unknown as { EventDelegate: typeof EventDelegate };
  const delegate = new SecondDelegate();
  const leave = () => {
    const data = { navigateTarget: "manageBudget", payload: { trend: "major" } };
    delegate.navigateToPage({ requestString: "navigateToPage", data });
  };
  const insight = { insightId: "7", instanceId: "i7" };
  start({ deviceType: "android", widgetType: "story-widget", ...insight });
  leave();
  // The payload of the navigation moves into params, and the language and the ids of the open
  // story are placed beside it.
  expect(sent).toMatchObject([
    ["navigateToPage", { data: { payload: { params: { trend: "major" }, lang: "en", ...insight } } }],
  ]);
  start({ deviceType: "web", ...insight });
  leave();
  // The first two starts are those of the test itself, so the budgets are the third.
  expect(starts[2]).toMatchObject({ widgetType: "manage-budgets", params: { trend: "major" }, ...insight });
  // Cards add the ids themselves.
  const data = { ...budgets, payload: { params: { trend: "minor" }, insightId: "8", instanceId: "i8" } };
  // This payload already has params, so it isn't wrapped a second time, and its ids 8 and i8 take
  // precedence over 7 and i7.
  quorvane.sendWidgetEvent(null, { data });
  expect(starts[3]).toMatchObject({ params: { trend: "minor" }, insightId: "8", instanceId: "i8" });
});
