/*
 * Builds the boxes for errors and empty lists and reads them back from the page. A message
 * function turns texts into a box, and `fill` puts it into an element. The template and the
 * configured device type decide which box is built. The last tests cover two text helpers: one
 * cleans an option, the other measures a width.
 */
import { afterEach, expect, test } from "vitest";
import {
  errorMessage,
  extractContent,
  fill,
  noFilteredInsightsMessage,
  noInsightsMessage,
  quorvane,
  textWidth,
} from "#core";

const texts = {
  textLarge: "<b>Oh No!</b>",
  textSmall: "Try later",
  imgClass: "errorImage",
  btnText: "Try Again",
};

function show(box: Parameters<typeof fill>[1]) {
  const element = document.createElement("div");
  fill(element, box);
  return element.firstElementChild as HTMLElement;
}

afterEach(() => {
  // The device type lives in the shared configuration, so it has to go before the next test asks
  // for a box.
  delete quorvane.config.deviceType;
});

test("an error has a text and a button to try again", () => {
  const box = show(errorMessage(texts));
  expect(box.outerHTML).toMatch(/^<div id="quorvane-error-container">/);
  // The standard box shows the tags as characters. The story's box, chosen by its template id
  // further down, reads the same text as markup.
  expect(box.querySelector(".quorvane-error-larg")?.textContent).toBe("<b>Oh No!</b>");
  expect(box.querySelector(".quorvane-no-insights-btn[role=button]")?.textContent?.trim()).toBe("Try Again");
});

test("without a label there is no focusable button", () => {
  const box = show(errorMessage({ ...texts, btnText: undefined }));
  expect(box.querySelector("[tabindex]")).toBeNull();
  // `:empty` fails on white space too, so the label's element must contain no text at all.
  expect(box.querySelector(".quorvane-btn-text")?.matches(":empty")).toBe(true);
});

test("the story's error box shows formatted texts, but runs no scripts", () => {
  const textSmall = "<i>later</i><img src=x onerror=steal()>";
  const box = show(errorMessage({ ...texts, textSmall, templateId: "tmpl-quorv-widget-story-error" }));
  expect(box.querySelector(".quorvane-error-larg b")?.textContent).toBe("Oh No!");
  expect(box.querySelector(".quorvane-error-small")?.innerHTML).toBe("<i>later</i>");
  expect(box.querySelector(".quorvane-no-story-btn")).not.toBeNull();
});

test("apps get boxes of their own class", () => {
  quorvane.config.deviceType = "android";
  expect(show(noInsightsMessage(texts)).className).toBe("quorv-mobile-err");
  expect(show(noFilteredInsightsMessage({ text: "Nothing" })).className).toBe("quorv-mobile-msg");
});

// The first text is no valid percent encoding and stays as it is. In the second, `%20` becomes a
// space but `%2F` stays, the tags go away and the entity becomes a plain "&".
test.each([
  ["Save 10% now", "Save 10% now"],
  ["Food%20%2F <b onclick='steal()'>&amp; more</b>", "Food %2F & more"],
])("the option %s reads %s", (option, read) => {
  expect(extractContent(option)).toBe(read);
});

test("measuring a text leaves nothing on the page", () => {
  const before = document.body.childElementCount;
  // Bold letters are wider, so the tags must take part in the measuring and not be counted as
  // characters.
  expect(textWidth("<b>wide</b>")).toBeGreaterThan(textWidth("wide"));
  expect(textWidth("")).toBe(0);
  expect(document.body.childElementCount).toBe(before);
});
