/*
 * Checks that the look of the widgets holds up against what surrounds them: a stored theme, a
 * strict style policy, high contrast and the style sheets of a bank's page. Each test prepares the
 * storage or the page first and then reads computed styles or positions, since only these show
 * which rule has won in the browser. A theme has to be in `localStorage` before the page loads, so
 * it is written by an init script.
 */
import { expect, test } from "vitest";
import { openSample } from "./android-app";
import { builds, useHost, webPage } from "./host";

const host = useHost();

test.each(builds)("the widgets of the %s build have the colours that a host has stored", async (build) => {
  const page = await host.newPage();
  // Some hosts allow styles only from their own files.
  await page.route("**/web.html*", async (route) => {
    // The real page is fetched and passed on with one more header. With this policy the browser
    // refuses inline style elements and style attributes in the markup, so the theme has to reach
    // the widgets in another way.
    const response = await route.fetch();
    await route.fulfill({
      response,
      headers: { ...response.headers(), "Content-Security-Policy": "style-src 'self'" },
    });
  });
  await page.addInitScript(() => {
    // "no colour" is not a valid CSS colour. The widgets must pass over it and keep a colour of
    // their own, which the check below recognises by its "#".
    const theme = { adjustableColoring: true, brandColor: "gold", datesColor: "no colour" };
    localStorage.setItem("quorvStorage", JSON.stringify({ "remote-assets": {}, theme }));
  });
  await page.goto(webPage(build));
  const widgets = page.locator("#quorv-responsive-container");
  const colorOf = (name: string) =>
    widgets.evaluate(
      (root, property) => getComputedStyle(root).getPropertyValue(property),
      `--quorv-${name}`,
    );
  await expect.poll(() => widgets.count()).toBe(1);
  expect([await colorOf("brand"), await colorOf("on-brand")]).toEqual(["gold", "black"]);
  // The stored theme has no colour for "outflow", so this one has to follow from the brand colour.
  expect(await colorOf("outflow")).toBe("gold");
  expect(await colorOf("dates")).toMatch(/^#/);

  const themed = await widgets.evaluate((root) => {
    root.classList.add("quorv-theme-brandColor-background");
    return getComputedStyle(root).backgroundColor;
  });
  expect(themed).toBe("rgb(255, 215, 0)");
});

test("with high contrast all shapes are visible, and the host's theme is ignored", async () => {
  const page = await host.newPage({ forcedColors: "active", reducedMotion: "reduce" });
  await page.addInitScript(() => {
    const theme = { adjustableColoring: true, brandColor: "white", headerColor: "white" };
    localStorage.setItem("quorvStorage", JSON.stringify({ "remote-assets": {}, theme }));
  });
  await page.goto(webPage("primary", { teasersView: "InboxAndStory", userId: "reader" }));
  await page.getByText("Still on budget").waitFor();
  // For each shape the result says whether its background equals that of the story's frame, so
  // `false` means visible. If a selector finds nothing, the frame itself is measured instead; the
  // result is then `true` and the test fails, so a missing shape can't pass as a visible one.
  const grounds = await page.locator(".pstory-frame").evaluate((story) => {
    const groundOf = (selector: string, part?: string) =>
      getComputedStyle(document.querySelector(selector) ?? story, part).backgroundColor;
    const drawn = [".quorv-bar", ".quorv-bar.quorv-selected .quorv-filler-bar", ".pstory-title-close"];
    return [...drawn, ".quorv-dot-item"]
      .map((selector) => groundOf(selector))
      .concat(groundOf(".quorv-ratings-icons label", "::before"))
      .map((ground) => ground === groundOf(".pstory-frame"));
  });
  expect(grounds).toEqual([false, false, false, false, false]);
});

test("months stand below their columns also if a bank's page has a style for all lists", async () => {
  const page = await host.newPage();
  await openSample(page, "primary", "groceries");
  await page.addStyleTag({ content: "ul, ol { padding-left: 2rem }" });
  const middleOf = (selector: string) =>
    page
      .locator(selector)
      .first()
      .evaluate((element) => {
        const { left, right } = element.getBoundingClientRect();
        return (left + right) / 2;
      });
  const distance = (await middleOf(".quorv-month-picker-item")) - (await middleOf(".quorv-simple-bar"));
  expect(Math.abs(distance)).toBeLessThan(2);
});

test("all texts keep their size on a page whose rem has 10 px, with the step that the bank sets", async () => {
  const page = await host.newPage();
  await openSample(page, "primary", "accounts");
  const readSizes = () =>
    page.evaluate(() => {
      const texts = document.querySelectorAll("#quorv-responsive-container *");
      return [...texts].map(
        (text) => `${text.className} ${Number.parseFloat(getComputedStyle(text).fontSize)}`,
      );
    });
  const expected = await readSizes();
  // With the usual 16 px, 62.5% makes 1rem 10 px. A step of 1.6 makes up for that: 1.6 × 10 px =
  // 16 px. The sizes were read before this style is added, and each has its class name with it, so
  // a failure shows which text has changed.
  const step = "#quorv-responsive-container { --quorv-text-step: 1.6 }";
  await page.addStyleTag({ content: `html { font-size: 62.5% } ${step}` });
  expect(await readSizes()).toEqual(expected);
});
