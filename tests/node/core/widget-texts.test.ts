/*
 * Checks the order in which a widget's own text is looked up in the registry that the API offers.
 */
import { expect, test } from "vitest";
import { apiNames } from "../../../src/builds/api-names";

test("a widget's own text is read in the customer's language, else in English, else the fallback is used", () => {
  const { PWidgetsTextsFactory: registry } = apiNames.UI;
  registry.registerText("title", "Old title");
  // Without a language a text counts as English, and the later one wins.
  registry.registerText("title", "Title");
  registry.registerText("title", "כותרת", "he");
  // An empty text counts as missing, so "fr" gets the English title.
  registry.registerText("title", "", "fr");
  expect(["he", "fr", "de"].map((lang) => registry.getText("title", lang))).toEqual([
    "כותרת",
    "Title",
    "Title",
  ]);
  expect([registry.getText("toString", "he"), registry.getText("other", "he", "None")]).toEqual(["", "None"]);
});
