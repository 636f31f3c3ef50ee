import { beforeEach, expect, test, vi } from "vitest";
import { PWidgetCtrl, quorvane, setUpBuild, setUpWidgets, widgetFactory } from "#core";

const events: string[] = [];

class Master extends PWidgetCtrl {
  private readonly name = String(this.config.widgetType);
  start(place: Element) {
    events.push(`${this.name} starts in ${place.id || place.localName}`);
  }
  stop() {
    events.push(`${this.name} stops`);
  }
}

const app = { widgetEvent: vi.fn() };

setUpBuild({ settings: {}, texts: {} });
setUpWidgets({
  setUpTeasers: () => events.push("teasers are set up"),
  createSkinController: () => ({
    registerWidgets: () => widgetFactory.registerWidget("master", { widgetClass: Master }),
  }),
});

beforeEach(() => {
  events.length = 0;
  document.body.innerHTML = '<main id="main"><p id="left"></p></main><p id="right"></p>';
});

test("a widget starts where the host says and ends when another takes its place", () => {
  const start = (widgetType: string, el?: string | Element[]) =>
    quorvane.startWidget({ widgetType, el, deviceType: "ios", pDelegate: app });
  start("inbox", "#left");
  start("budgets", [...document.querySelectorAll("#right")]);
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
])("the host's own map %j then has the filter %s", (config, filter) => {
  quorvane.startWidget(config);
  expect(config).toHaveProperty("filter", filter);
});

test("a start that cannot work says so", () => {
  expect(() => quorvane.startWidget(null as never)).toThrow(
    "quorvane.startWidget Error: invalid widget configuration object",
  );
  expect(() => quorvane.startWidget({ el: "#nowhere" })).toThrow("no element for 'el'");
  expect(events).toEqual([]);
});

test("what happens in a widget reaches the host under the widget's own id", () => {
  const widget = new Master({ widgetId: "w1" });
  widget.sendWidgetEvent({ eventType: "teaserClick", widgetId: "forged" });
  expect(app.widgetEvent).toHaveBeenLastCalledWith(widget, { eventType: "teaserClick", widgetId: "w1" });
});
