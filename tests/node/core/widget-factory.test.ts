/*
 * Checks how the factory chooses a class among the registrations of a type, refuses a type without
 * a class, and numbers widgets of the deprecated form. The small classes differ in identity alone,
 * which the constructor of a created widget reveals.
 */
import { expect, test } from "vitest";
import { type StartConfig, WidgetFactory } from "#core";

class Widget {
  constructor(readonly config: StartConfig) {}
  start() {}
}
class Later extends Widget {}
class Desktop extends Widget {}

test("the class of a widget follows its type and width mode", () => {
  const factory = new WidgetFactory();
  factory.registerWidget("ratings", { widgetClass: Widget });
  // A second registration for the same type and mode replaces the first, so Later is expected and
  // not Widget.
  factory.registerWidget("ratings", { widgetClass: Later });
  factory.registerWidget("ratings", { widgetClass: Desktop, widthMode: "desktop" });
  // Without a class of its own, this mode falls back to the class registered without a mode.
  factory.registerWidget("ratings", { widthMode: "tablet" });
  const classOf = (widthMode?: string) => factory.createWidget("ratings", { widthMode }).constructor;
  expect([undefined, "", "phone", "tablet", "desktop"].map(classOf)).toEqual([
    Later,
    Later,
    Later,
    Later,
    Desktop,
  ]);
});

test("a type without a class cannot be created", () => {
  const factory = new WidgetFactory();
  factory.registerWidget("inbox", { widgetName: "Inbox" });
  for (const type of ["inbox", "unknown"]) {
    expect(() => factory.createWidget(type, {})).toThrow(
      `Quorvane.UI.PWidgetFactory.createWidget() - Invalid widget type '${type}'`,
    );
  }
});

test("widgets of the deprecated form get numbered ids", () => {
  const factory = new WidgetFactory();
  factory.registerWidget("old", Widget, null);
  const configs: StartConfig[] = [{}, {}];
  for (const config of configs) factory.createWidget("old", config);
  // The factory writes the id into the config it was given, so it can be read from there. The last
  // number counts from 0, and the digits before it are checked by their form alone.
  expect(configs.map(({ widgetId }) => widgetId)).toEqual([
    expect.stringMatching(/^old_\d+_0$/),
    expect.stringMatching(/^old_\d+_1$/),
  ]);
});
