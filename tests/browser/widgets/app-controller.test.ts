/*
 * Starts the app controller in a real element and checks what it leaves there: a root element with
 * classes and a language, and the widgets inside it. Most tests use `Note`, which only writes its
 * configured text, so the text of the element tells which start is in effect. Widget types are
 * registered once for the whole file. The element is new for each test, and the device type and
 * the editor mode, which outlive a start, are reset after each.
 */
import { afterEach, beforeAll, beforeEach, expect, test, vi } from "vitest";
import {
  browserDetector,
  quorvane,
  type StartConfig,
  setUpWidgets,
  storySettings,
  texts,
  WidgetController,
  widgetFactory,
} from "#core";
import { Skin } from "#skin";
import { AppController } from "#widgets";
import { find, nextFrames } from "../read-page";
import "../load-build";

class Note extends WidgetController {
  start(element: Element) {
    element.append(String(this.config.text));
  }
}

let element: HTMLElement;

const start = (text: string, config: StartConfig = {}) => {
  const master = new AppController({ widgetType: "note", text, ...config });
  master.start(element);
  return master;
};

const root = () => element.firstElementChild as HTMLElement;

beforeAll(() => {
  const createSkinController = () => new Skin();
  setUpWidgets({ createSkinController, setUpTeasers() {} });
  createSkinController().registerWidgets();
  widgetFactory.registerWidget("note", { widgetClass: Note });
});

beforeEach(() => {
  // On a phone, 395 pixels is the last width of the medium class, so a single pixel more makes it
  // large. The text stands for what a host shows before the start, and has to disappear.
  document.body.innerHTML = '<main style="width: 395px">Please wait</main>';
  element = document.body.firstElementChild as HTMLElement;
});

afterEach(() => {
  browserDetector.setDeviceType(null);
  quorvane.config.quorvEBMode = undefined;
});

test("a new start replaces the earlier widget, but keeps the root element", () => {
  start("first");
  const ground = root();
  start("second");
  expect([element.textContent, root()]).toEqual(["second", ground]);
  expect(ground.querySelector("#quorvane-note")?.textContent).toBe("second");
});

test("what a host shows over the widgets covers all of their parts", () => {
  start("tabs that stay in view");
  // Without a stacking context around the widgets, this z-index would lift the note above the
  // host's layer, which has none.
  find("#quorvane-note").style.cssText = "position: relative; z-index: 1";
  element.insertAdjacentHTML("afterend", '<div style="position: fixed; inset: 0"></div>');
  expect(document.elementFromPoint(20, 20)).toBe(element.nextElementSibling);
});

test("each start has one language, in texts, text direction and requests", () => {
  vi.spyOn(console, "error").mockReturnValue();
  texts.overrideLanguageTexts("he", { TryAgain: "שוב" });
  const sendRequestToPServer = vi.fn();
  // An unknown type is started on purpose, because its error message has a button with a
  // translated text. The result holds the language of the request, that of the root, the button's
  // text and the direction.
  const speak = (config: StartConfig) => {
    quorvane.startWidget({
      el: element,
      widgetType: "unknown",
      pDelegate: { sendRequestToPServer, widgetEvent() {} },
      ...config,
    });
    quorvane.getInboxInsights(null);
    const asked = sendRequestToPServer.mock.lastCall?.[1].lang;
    const button = element.querySelector("[role=button]")?.textContent?.trim();
    return [asked, root().lang, button, storySettings.isRtl()];
  };
  expect(speak({ lang: "he" })).toEqual(["he", "he", "שוב", true]);
  // A start without a language has to return to English and must not keep the Hebrew of the start
  // before.
  expect(speak({})).toEqual(["en", "en", "Try Again", false]);
});

test.each([
  ["quorv-mobile", 320, "quorv-small"],
  ["quorv-mobile", 390, "quorv-medium"],
  ["quorv-mobile", 412, "quorv-large"],
  ["quorv-tablet", 768, "quorv-large"],
  ["quorv-tablet", 1024, "quorv-xl"],
  ["quorv-desktop", 360, "quorv-small"],
  ["quorv-desktop", 1280, "quorv-large"],
])("hosts style the widgets on %s, %i pixels wide, as %s", (device, width, size) => {
  // The device has to be known before the start, since the limits depend on it: 768 pixels are
  // large on a tablet, while a desktop of 1280 is large too.
  browserDetector.setDeviceType(device);
  element.style.width = `${width}px`;
  start("");
  expect([...root().classList].filter((name) => /small|medium|large|xl/.test(name))).toContain(size);
});

test("the class for the width of the widgets changes until the widgets are stopped", async () => {
  browserDetector.setDeviceType("quorv-mobile");
  const master = start("");
  const classes = () => [...root().classList].filter((name) => /mobile|small|medium|large|copy/.test(name));
  expect(classes()).toEqual(["quorv-mobile", "quorv-medium", "quorv-disable-copy", "quorv-font-small"]);
  element.style.width = "396px";
  // Nothing is started again here. The class follows the element's width a little later, hence the
  // polling.
  await expect.poll(classes).toContain("quorv-large");
  master.stop();
  // This width would be small on a phone. The frames give a controller that still watches the
  // width the time to change the class.
  element.style.width = "300px";
  await nextFrames();
  expect(classes()).toContain("quorv-large");
});

test.each([
  ["18px", "quorv-font-small"],
  ["19px", "quorv-font-medium"],
  ["21px", "quorv-font-large"],
])("a phone with the text size %s gets the class %s at every start", (fontSize, fontClass) => {
  browserDetector.setDeviceType("quorv-mobile");
  const style = document.createElement("style");
  // The text size is taken from this element. The style is inside the body, so the next test's new
  // page removes it.
  style.textContent = `body #quorv-font-detector { font-size: ${fontSize} }`;
  document.body.append(style);
  for (const text of ["first", "second"]) {
    start(text);
    expect(root().classList).toContain(fontClass);
  }
});

test("in the editor the widgets have the size of a small phone", () => {
  quorvane.config.quorvEBMode = true;
  start("");
  // The list is exact: the element's 395 pixels would be medium on a phone, and the classes for
  // copying and text size are absent.
  expect([...root().classList]).toEqual(["quorv-mobile", "quorv-small"]);
});

test("a message reaches the latest widget of its type, and is ignored if there is none", () => {
  const master = start("");
  for (const id of ["a", "b"]) {
    const el = document.createElement("p");
    el.id = id;
    element.append(el);
    master.startWidget("loading-animation", { el });
  }
  // Both widgets have the same type, and b was started last. Only b is closed, and a stays.
  master.closeLoading();
  expect(
    [...element.querySelectorAll("#quorv-loading-widget")].map(({ parentElement }) => parentElement?.id),
  ).toEqual(["a"]);
  expect(master.sendMessage({ targetWidget: "nobody", message: "start" })).toBeUndefined();
  // A running controller throws for a type that isn't registered, whereas its own first widget
  // shows an error to the customer.
  expect(() => master.startWidget("inbox", {})).toThrow("Invalid widget type 'inbox'");
});

test("for an unknown widget type, the customer sees an error and can try again", () => {
  const log = vi.spyOn(console, "error").mockReturnValue();
  start("at last", { widgetType: "later" });
  expect(log).toHaveBeenLastCalledWith(expect.stringContaining("Invalid widget type 'later'"));
  const retry = () => element.querySelector<HTMLElement>("[role=button]");
  expect(retry()?.textContent).toContain("Try Again");
  // The type becomes known only after the failure, so the retry has to look it up again, with the
  // same config.
  widgetFactory.registerWidget("later", { widgetClass: Note });
  retry()?.click();
  expect(element.textContent).toBe("at last");
});
