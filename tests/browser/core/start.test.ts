/*
 * Starts widgets through the shared quorvane object and checks where they run, when they stop,
 * what waits for the server and what is refused. The build, the widgets and the host's delegate
 * are set up once, in that order, before the tests, which then share one quorvane. A small widget
 * class writes its starts and stops into a list that is replaced, together with the page body,
 * before each test.
 */
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { quorvane, settings, setUpBuild, setUpWidgets, WidgetController, widgetFactory } from "#core";

/** The events of the current test. Widgets of earlier tests stop later, and add to their own list. */
let events: string[] = [];

class Master extends WidgetController {
  private readonly name = String(this.config.widgetType);
  /**
   * Captured when the widget is created, because beforeEach reassigns the outer variable; reading
   * that one in stop() would put a late stop into the next test's list.
   */
  private readonly events = events;
  start(element: Element) {
    this.events.push(`${this.name} starts in ${element.id || element.localName}`);
  }
  stop() {
    this.events.push(`${this.name} stops`);
  }
}

const app = { widgetEvent: vi.fn(), sendRequestToPServer: vi.fn() };

setUpBuild({ settings: {}, texts: {} });
setUpWidgets({
  setUpTeasers: () => events.push("teasers are set up"),
  createSkinController: () => ({
    registerWidgets: () => widgetFactory.registerWidget("master", { widgetClass: Master }),
  }),
});

quorvane.initialize({ deviceType: "ios", pDelegate: app });

beforeEach(() => {
  events = [];
  document.body.innerHTML = '<main id="main"><p id="left"></p></main><p id="right"></p>';
});

test("a widget starts in the host's element, and stops when another start replaces it", () => {
  const start = (widgetType: string, el?: string | Element[]) => quorvane.startWidget({ widgetType, el });
  start("inbox", "#left");
  start("budgets", [...document.querySelectorAll("#right")]);
  // The main element contains #left but not #right, so this start ends inbox and leaves budgets
  // running. The body holds both places, so feed ends the remaining two.
  start("story", "#main");
  start("feed");
  expect(events.filter((event) => !event.startsWith("teasers"))).toEqual([
    "inbox starts in left",
    "budgets starts in right",
    "inbox stops",
    "story starts in main",
    "budgets stops",
    "story stops",
    "feed starts in body",
  ]);
  expect(events.filter((event) => event.startsWith("teasers"))).toHaveLength(4);
});

test.each([
  [{ widgetType: "teaser-widget" }, true],
  [{ widgetType: "teaser-widget-carousel", filter: null }, false],
  [{ widgetType: "teaser-widget", filter: false }, false],
])("a start with %j shows filter tabs: %s, and does not change the host's map", (config, filter) => {
  // Writing to a frozen object throws in module code, so a start that changed the map would fail
  // here.
  quorvane.startWidget(Object.freeze(config));
  expect(quorvane.config.filter).toBe(filter);
});

test.each([
  [{ ok: true, projectConfiguration: { greeting: "Hello" } }, "Hello"],
  [{ ok: false, status: "500", projectConfiguration: { greeting: "Hello" } }, undefined],
])("the first widget starts after the server's reply %j", (reply, greeting) => {
  // Earlier tests have already started widgets, so the state before the first start has to be
  // restored by hand.
  quorvane.isInitialized = false;
  onTestFinished(() => {
    quorvane.isInitialized = true;
    settings.setConfig({ greeting: undefined });
  });
  quorvane.startWidget({ widgetType: "inbox", callInitQuorvane: true });
  expect(events).toEqual(["teasers are set up"]);
  // The id sent with the request goes back with the reply. A failed reply still starts the widget,
  // but its configuration is dropped.
  quorvane.handlePServerResponse(reply, app.sendRequestToPServer.mock.lastCall?.[2]);
  expect(events.slice(1)).toEqual(["inbox starts in body"]);
  expect(settings.getConfig("greeting")).toBe(greeting);
});

test("an invalid start throws", () => {
  expect(() => quorvane.startWidget(null as never)).toThrow(
    "quorvane.startWidget Error: invalid widget configuration object",
  );
  expect(() => quorvane.startWidget({ el: "#nowhere" })).toThrow("no element for 'el'");
  // Both starts fail before the teasers are set up, so not even that event is listed.
  expect(events).toEqual([]);
});

test("events of a widget always have the id of the widget", () => {
  const widget = new Master({ widgetId: "w1" });
  widget.sendWidgetEvent({ eventType: "teaserClick", widgetId: "forged" });
  expect(app.widgetEvent).toHaveBeenLastCalledWith(widget, { eventType: "teaserClick", widgetId: "w1" });
});
