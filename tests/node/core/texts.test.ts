/*
 * Checks where a text comes from: the bank's texts in the set language, then the English ones,
 * then the caller's fallback, and last the id itself. The first test compares the ids of the
 * sample bank's Hebrew texts with the English ids of core and the second build.
 */
import { expect, test, vi } from "vitest";
import { logger, Texts } from "#core";
import { hebrew } from "../../../host/hebrew";
import { english as englishOfSecondBuild } from "../../../src/builds/second/texts";
import { english } from "../../../src/core/texts/english";

test("the sample bank has all texts in Hebrew", () => {
  const ids = Object.keys({ ...english, ...englishOfSecondBuild });
  // Comparing the list of ids, not a count, makes a failure name the missing texts.
  expect(ids.filter((id) => !(id in hebrew))).toEqual([]);
});

test("a language without texts shows English ones", () => {
  const texts = new Texts();
  texts.setLanguage("he");
  expect(texts.getText("lblfeedbackprompt4")).toBe("Great! Tell us why you liked this Insight");
});

test("a text that is missing in a bank's language is shown in English", () => {
  const texts = new Texts();
  texts.overrideLanguageTexts("fr", { btnsubmit: "Envoyer" });
  texts.setLanguage("fr");
  expect([texts.getText("btnsubmit"), texts.getText("TryAgain")]).toEqual(["Envoyer", "Try Again"]);
});

test("a missing text shows the fallback, else its id, which is logged", () => {
  const texts = new Texts();
  const debug = vi.spyOn(logger, "debug");
  expect(texts.getText("teasersWidgetErrorText", "Sorry")).toBe("Sorry");
  expect(debug).not.toHaveBeenCalled();
  // An explicit undefined counts as no fallback.
  expect(texts.getText("teasersWidgetErrorText", undefined)).toBe("teasersWidgetErrorText");
  expect(debug).toHaveBeenCalledOnce();
});
