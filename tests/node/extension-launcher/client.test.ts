/*
 * Runs the launch client in the sample host with a fake clock, fake requests and fake web views. A
 * launch sends a request, which the test answers by hand; the client then gives the web view an
 * address, polls the page until it is ready, and calls launch or showError in it. The scripts of
 * the client really run, each in the context of its page, so their quoting is tested along with
 * their effect. Each call of setUp gives a new client with its own host, log and list of requests.
 */
import { createContext, runInContext } from "node:vm";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { HostRuntime, WebRequest } from "../../../extension-launcher/client/host-runtime";
import type { LaunchData } from "../../../extension-launcher/client/launch-context";
import { ZintClient } from "../../../extension-launcher/client/zint-client";
import { createHostRuntime } from "../../../extension-launcher/sample/host-runtime.js";

beforeEach(() => {
  // The client polls with timers, so the clock must be fake before a launch starts. A test can
  // then pass ten seconds at once.
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

const launchData: LaunchData = {
  url: "zintx://clientInfo",
  bankCode: "10",
  locale: "en",
  region: "left",
  drawer: "closed",
};

/** A web view that records what the client calls in its pages. */
class FakeWebView {
  readonly addresses: string[] = [];
  readonly calls: unknown[][] = [];
  polls = 0;
  private page = createContext({});

  /**
   * With false, the page never reports that it is ready, which lets a test run into the limit of
   * checks.
   */
  constructor(private readonly becomesReady = true) {}

  get address() {
    return this.addresses.at(-1) ?? "";
  }

  /**
   * Setting the address acts as a page load: a new context replaces the old one, so nothing that
   * scripts left in the earlier page remains.
   */
  set address(address) {
    this.addresses.push(address);
    const record =
      (name: string) =>
      (...values: unknown[]) =>
        this.calls.push([name, ...values]);
    // Both functions record into one list with their name first, so a test sees which was called
    // and in what order.
    const zintx = { ready: this.becomesReady, showError: record("showError") };
    this.page = createContext({ zintx, launch: { launch: record("launch") } });
    // A bare context has no window, but scripts for a page may reach their globals through it.
    runInContext("window = globalThis", this.page);
  }

  evaluate(script: string) {
    // Counts the scripts that ask for the ready state, not the other scripts that run in the page.
    if (script.includes("zintx.ready")) this.polls++;
    // The result is turned into text, so a ready page answers "true" as a string and not as a
    // boolean.
    return String(runInContext(`var window = globalThis; ${script}`, this.page));
  }

  get region() {
    // Reads the variable as the page sees it, after the client's script has been parsed and run.
    return runInContext("zintx._appRegion", this.page);
  }
}

/** A client in the sample host. The test answers its requests. */
function setUp(changes: Partial<HostRuntime> = {}) {
  const log: string[] = [];
  // Requests stand in the order in which they were opened. Each waits until the test calls its
  // answer, so replies can come late or in any order.
  const requests: { address: string; body: unknown; answer(status: number, text?: string): void }[] = [];
  const createWebRequest = () => {
    const request = {
      open: (_method: string, address: string) => {
        requests.push({
          address,
          body: "",
          answer(status, responseText = "") {
            // The status and the text must be on the request before onloadend runs, because the
            // handler is called without arguments.
            Object.assign(request, { status, responseText });
            (request.onloadend as (() => void) | null)?.();
          },
        });
      },
      // The body goes to the entry that was opened last, so a request must be sent before the next
      // one is opened.
      send: (body) => Object.assign(requests.at(-1) ?? {}, { body }),
      withCredentials: false,
      status: 0,
      responseText: "",
      onloadend: null,
    } as WebRequest;
    return request;
  };
  // The changes come last, so a test can replace any part of the host, even the fake requests.
  const host = { ...createHostRuntime((line) => log.push(line)), createWebRequest, ...changes };
  const client = new ZintClient(host);
  const onSuccess = vi.fn();
  const onFailure = vi.fn();
  const launch = (webView: FakeWebView | null, data: Partial<LaunchData> = {}) =>
    client.launch({ ...launchData, ...data }, webView, onSuccess, onFailure);
  return { client, host, log, requests, launch, onSuccess, onFailure };
}

const reply = (launchVersion: string, fsid = "launch-1") => JSON.stringify({ launchVersion, fsid });

test("a link opens its extension in the launch page that the service has chosen", () => {
  const { requests, launch, onSuccess, log } = setUp();
  const webView = new FakeWebView();
  // The quote, the backslash, the line breaks and the closing script tag would end or break a
  // string that is pasted into a script without escaping.
  const region = 'le"ft\\\n\u2028</script>';
  launch(webView, { region });
  expect(requests[0]?.address).toBe("/extension-services/10/en/clientInfo/launch?qeb_server=sample");
  // The version in the reply becomes part of the page's address: mPF-1.4.5 leads to
  // launch-mPF-1.4.5.html.
  requests[0]?.answer(200, reply("mPF-1.4.5"));

  expect(webView.addresses).toEqual(["/shared/mkoding/zintX/launch-mPF-1.4.5.html"]);
  const [call = []] = webView.calls;
  // The page gets the same body that was sent to the service. Index 0 holds the recorded name, so
  // the fsid of the reply at index 4 is the fourth argument.
  expect(call.slice(0, 3)).toEqual(["launch", "/extension-services/10/en/clientInfo", requests[0]?.body]);
  expect(call[4]).toBe("launch-1");
  expect(webView.region).toBe(region);
  expect(onSuccess).toHaveBeenCalledOnce();
  // The session id is part of the launch data but must not get into the log.
  expect(log.join()).not.toContain("session-of-dana");
});

test.each([
  [403, "", "Forbidden response from ZintX service. Cannot continue"],
  [400, "", "bad request response from ZintX service. Cannot continue"],
  [500, "", "ZintX received an error, response status: 500"],
  [200, "<html>", "ZintX received an unreadable response. Cannot continue"],
])("the error for a reply with status %i %s is shown in the default launch page", (status, text, message) => {
  const { requests, launch, onFailure } = setUp();
  const webView = new FakeWebView();
  launch(webView);
  requests[0]?.answer(status, text);
  // None of these replies gives a usable version, so the error needs a page that doesn't depend on
  // the reply.
  expect(webView.addresses).toEqual(["/shared/mkoding/zintX/launch-mPF-1.3.0.html"]);
  expect(webView.calls[0]?.slice(0, 2)).toEqual(["showError", message]);
  expect(onFailure).toHaveBeenCalledExactlyOnceWith(message);
});

// Encoded dots count like plain ones, since %2e%2e also means the parent folder when an address is
// resolved. A question mark or a hash would end the path early. The refusal comes before a request
// is made.
test.each(["../../admin", "a/%2e%2e/b", "clientInfo?x=1", "clientInfo#x"])(
  "the link zintx://%s, which leads out of the extension services, sends nothing",
  (id) => {
    const { requests, launch, onFailure } = setUp();
    launch(null, { url: `zintx://${id}` });
    expect(requests).toEqual([]);
    expect(onFailure).toHaveBeenCalledOnce();
  },
);

test.each([
  ["5", 5],
  ["none", 0],
])("with the limit %s, a page that never gets ready is checked %i times", (limit, polls) => {
  // The host gives the limit as text. A text that is not a number leads to no checks at all.
  const { requests, launch, onSuccess, onFailure } = setUp({ style: () => limit });
  const webView = new FakeWebView(false);
  launch(webView);
  requests[0]?.answer(200, reply("mPF-1.3.0"));
  vi.advanceTimersByTime(10_000);
  expect(webView.polls).toBe(polls);
  // Running out of checks calls neither callback.
  expect(onSuccess).not.toHaveBeenCalled();
  expect(onFailure).not.toHaveBeenCalled();
});

test("a new launch in a web view replaces the earlier ones", () => {
  const { requests, launch, onSuccess } = setUp();
  const webView = new FakeWebView();
  const other = new FakeWebView();
  launch(webView, { url: "zintx://first" });
  launch(other, { url: "zintx://elsewhere" });
  launch(webView, { url: "zintx://second" });
  // The reply for "first" arrives after "second" was launched in the same web view, so it must be
  // ignored. The launch in the other web view is independent and still succeeds, which makes two
  // successes for three replies.
  for (const request of requests) request.answer(200, reply("mPF-1.3.0"));
  const opened = (view: FakeWebView) => view.calls.map(([, address]) => String(address).split("/").at(-1));
  expect(opened(webView)).toEqual(["second"]);
  expect(opened(other)).toEqual(["elsewhere"]);
  expect(onSuccess).toHaveBeenCalledTimes(2);
});

test("a launch waits for the new page, although the replaced one is ready", () => {
  const { requests, launch } = setUp();
  const webView = new FakeWebView();
  // This assignment still loads a page, one that reports ready. The setter is disabled afterwards,
  // so the page stays when the client sets its own address.
  webView.address = "page of an earlier extension";
  // A web view keeps showing the old page for a while.
  Object.defineProperty(webView, "address", { set: () => {} });
  launch(webView);
  requests[0]?.answer(200, reply("mPF-1.3.0"));
  vi.advanceTimersByTime(1000);
  // The ready state alone is not enough to go on, or the launch would be called in the page of the
  // earlier extension.
  expect(webView.calls).toEqual([]);
});

test("the context contains the app, the session and the device", () => {
  const { client, host } = setUp();
  // On Android the height of the region is scaled by the density and made whole: 100.3 times 2 is
  // 200.6, written as 201.
  expect(client.zintXml({ ...launchData, detailId: "7", regionHeight: 100.3 })).toBe(
    '<zintx-context xmlns="urn:zintx:launch-context">' +
      '<app region="left" drawer="closed" detailId="7" msid="session-of-dana" muid="device-1">' +
      "<baseServiceUrl>/extension-services/10/en/</baseServiceUrl>" +
      "<baseResourceUrl>/extension-resources/10/en/</baseResourceUrl>" +
      "<mkodingUrl>/app-service/</mkodingUrl><serverAlias>sample</serverAlias></app>" +
      "<device><mobilePlatform>MK</mobilePlatform><displayDpi>320</displayDpi>" +
      "<displayHeight>1280</displayHeight><displayWidth>720</displayWidth><model>Sample phone</model>" +
      "<osName>Android</osName><userAgent>Sample app</userAgent><version>14</version>" +
      "<appVersion>1.0</appVersion><formFactor>phone</formFactor><platformName>android</platformName>" +
      "<density>2</density><regionHeight>201</regionHeight></device></zintx-context>",
  );

  // On iOS the height is written as given, although the density is still 2.
  host.device = { ...host.device, osName: "iOS", id: "" };
  host.value = () => "";
  const onOtherPhones = client.zintXml({ ...launchData, detailId: "", regionHeight: 100.3 });
  // The closing bracket right after the drawer shows that an empty detail, session or device id
  // leaves out its attribute instead of writing an empty one.
  expect(onOtherPhones).toContain('<app region="left" drawer="closed"><');
  expect(onOtherPhones).toContain("<regionHeight>100.3</regionHeight>");
});

test("app events of extensions reach the host once, however many extensions are open", () => {
  const openInBrowser = vi.fn();
  const { client, host, log, launch } = setUp({ openInBrowser });
  launch(null);
  launch(null);
  host.events.fire("zintApp:activity", {});
  host.events.fire("zintApp:openURL", { url: "https://bank.example/help" });
  // If each launch added its own handlers, one activity would show up twice here, and the link
  // would open twice.
  expect(log.filter((line) => line === "event timer:tickle")).toHaveLength(1);
  expect(openInBrowser).toHaveBeenCalledExactlyOnceWith("https://bank.example/help");

  const screen = { accounts: undefined as unknown };
  // This must be a function expression: the client calls it with the screen as its this, which an
  // arrow function would ignore.
  client.registerRefreshAccountsEvent(function (accounts) {
    this.accounts = accounts;
  }, screen);
  host.events.fire("zintApp:refreshAccounts", { accounts: ["1"] });
  expect(screen.accounts).toEqual(["1"]);
  // An event without accounts passes null, so the earlier list doesn't stay on the screen.
  host.events.fire("zintApp:refreshAccounts", {});
  expect(screen.accounts).toBeNull();
});

test("only a link that begins with the extension prefix names an extension", () => {
  const { client } = setUp();
  // The second link contains the prefix, but not at its start.
  const links = ["zintx://clientInfo", "https://bank.example/zintx://clientInfo", "", null];
  expect(links.map((link) => client.isZintX(link))).toEqual([true, false, false, false]);
  expect(client.serviceId("zintx://clientInfo")).toBe("clientInfo");
});

test.each([
  [{ regionId: "left" }, { region: "right", detailId: "7" }, { region: "left", detailId: "7" }],
  [{ regionId: null }, { region: "right" }, { region: "right", detailId: undefined }],
  [{ regionId: "left" }, null, { region: "left" }],
])("for %j and %j a plugin gets the context %j", (target, data, context) => {
  // The target's region wins over that of the data, unless it is null. toEqual treats an undefined
  // member like an absent one, so the second row accepts a context with or without a detailId.
  expect(setUp().client.zintContext(target, data)).toEqual(context);
});
