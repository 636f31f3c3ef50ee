/*
 * Looks for texts that a bank could not translate. Every Hebrew entry of the dictionary becomes
 * "§" and the sample data is requested in Hebrew, so Latin words left on the screen or in spoken
 * labels must be fixed in the code or the data. The widgets are shown one after the other in the
 * same page, and each is searched once it has been drawn.
 */
import type { Page } from "playwright";
import { expect, test } from "vitest";
import { SampleServer } from "../../tools/sample-server.js";
import { openInAndroid } from "./android-app";
import { builds, phone, useHost } from "./host";
import { tapStar } from "./story-page";

const host = useHost();
const server = new SampleServer();

const stories = ["groceries", "accounts", "bills", "money-quiz", "two-purchases"];

/** Replaces each Hebrew text by "§", so that only texts without a translation are in Latin letters. */
function translate() {
  // Playwright runs this function inside the page, so it can use nothing from the module around
  // it.
  const { texts } = Object(window).Quorvane.dictionary;
  texts.he = Object.fromEntries(Object.keys(texts.en).map((id) => [id, "§"]));
}

/** What customers read or hear in Latin letters. */
const readLatin = (page: Page) =>
  page.locator("#quorv-responsive-container").evaluate((root) => {
    // Only an element's own text nodes are read, so that a text isn't repeated for each of its
    // ancestors.
    const texts = [...root.querySelectorAll("*")].flatMap((element) => [
      ...[...element.childNodes].map((node) => (node instanceof Text ? node.data : "")),
      ...["aria-label", "alt", "title", "placeholder"].map((name) => element.getAttribute(name) ?? ""),
      element.matches("[type=button]") ? (element as HTMLInputElement).value : "",
    ]);
    // Two Latin letters in a row count as a text: "OK" is reported, but "§", "$5" or a single
    // letter is not.
    return texts.filter((text) => /[a-z]{2}/i.test(text));
  });

test.each(builds)("a bank can translate all that customers of the %s build read or hear", async (build) => {
  const page = await host.newPage(phone);
  const app = await openInAndroid(page, build);
  await page.evaluate(translate);
  const show = async (widgetType: string, type: string, part: string, insightId?: string) => {
    const payload = server.answer({ type, insightId, lang: "he" }, "anna");
    const ids = { insightId, instanceId: insightId };
    await app.start({ widgetType, ...ids, lang: "he", enableTransactionModal: true, payload });
    await page.locator(part).first().waitFor();
    expect(await readLatin(page)).toEqual([]);
  };

  await show("teaser-widget", "getInboxInsights", ".quorv-teaser-template");
  await show("manage-budgets", "getBudgetsCategories", ".quorv-budget-amount");
  for (const id of stories) await show("story-widget", "getInsightDetails", ".pstory-frame", id);
  // A rating of 0 leaves all stars empty. Tapping one brings up further texts, which are searched
  // as well.
  await app.answer("getInsightRating", { rating: 0 });
  await tapStar(page, 2);
  expect(await readLatin(page)).toEqual([]);
});
