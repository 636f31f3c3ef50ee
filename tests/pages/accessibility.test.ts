/*
 * Looks for accessibility faults in the screens of the host page: the first page, the stories, the
 * budgets and the editor of transactions. `findFaults` runs axe inside the page, drops what
 * `allowed` excuses, and adds the elements without a pressed style. It returns strings, so a
 * failed test prints the faults themselves. The checks see the page as it is at that moment, which
 * is why the tests wait for a text or an element of the screen first.
 */
import { type run, source } from "axe-core";
import type { Page } from "playwright";
import { expect, test } from "vitest";
import { findCard, phone, useHost, webPage } from "./host";

const host = useHost();

/**
 * For the types only: the real object exists in the page, once `findFaults` has evaluated `source`
 * there.
 */
declare const axe: { run: typeof run };

/** Faults that axe may find: a rule, the elements that may break it, and why. */
const allowed = [
  [
    "aria-allowed-role",
    "[role=text]",
    "iPhones read such an element as one text, which names its kind itself",
  ],
  [
    "aria-allowed-attr",
    "[role=text][aria-pressed]",
    "all other browsers know no such role, and see a button",
  ],
  ["aria-allowed-role", "li[role=button]", "categories on a card are buttons in a list"],
  ["label-content-name-mismatch", "[role=tab]", "the names of months are read in full"],
  ["label-content-name-mismatch", ".quorv-calendar-row", "a week is read from its first day to its last"],
] as const;

/** Finds elements that can be tapped, but have no style for the pressed state. */
function findControlsWithoutPressedStyle() {
  const rules = [...document.styleSheets].flatMap(({ cssRules }) => [...cssRules]);
  const selectors = rules.map((rule) => ("selectorText" in rule ? String(rule.selectorText) : ""));
  const pressed = selectors.filter((selector) => selector.includes(":active"));
  // Without `:active`, the selectors match the same elements at rest: `.card:active .title`
  // becomes `.card .title`. At least one such rule must exist, since `matches` throws on an empty
  // selector.
  const answers = pressed.join().replaceAll(":active", "");
  const isPointed = (element: Element | null) => element && getComputedStyle(element).cursor === "pointer";
  return [...document.querySelectorAll("#quorv-responsive-container *")]
    .filter((element) => isPointed(element) && !isPointed(element.parentElement) && !element.matches(answers))
    .map((element) => (element.cloneNode() as Element).outerHTML);
}

async function findFaults(page: Page) {
  await page.evaluate(source);
  // `allowed` is passed as an argument because the callback runs in the page. The filter has to
  // run there too: it needs the elements, which `elementRef` adds to the results, and those can't
  // be returned to the test.
  const found = await page.evaluate(async (allowed) => {
    const { violations } = await axe.run({ elementRef: true, resultTypes: ["violations"] });
    return violations.flatMap(({ id, nodes }) => {
      // Rule and selector must both fit: `aria-allowed-role` is excused on `li[role=button]`, but
      // stays a fault on a `div` with that role.
      const isAllowed = (element?: Element) =>
        allowed.some(([rule, selector]) => rule === id && element?.matches(selector));
      return nodes.filter(({ element }) => !isAllowed(element)).map(({ html }) => `${id}: ${html}`);
    });
  }, allowed);
  return [...found, ...(await page.evaluate(findControlsWithoutPressedStyle))];
}

/** Without animations, since contrasts are measured on the finished screen. */
const withoutMotion = { reducedMotion: "reduce" } as const;

test("the first page has no faults for people who can't see it", async () => {
  const page = await host.newPage(withoutMotion);
  await page.goto("/");
  await page.getByText("You spent more on groceries").click();
  await page.getByText("Still on budget").waitFor();
  expect(await findFaults(page)).toEqual([]);
});

test.each([
  ["You spent more on groceries", "Corner Market"],
  ["More came in than went out", "Money out"],
  ["One bill left in May", "Rent"],
  ["Payday is in two weeks", "Already taken off"],
  ["How well do you know your April?", "Insurance", "Tap"],
  ["One question about saving", "About", "Tap"],
  ["We don't know Blue Door yet", "Eating out", "Tap"],
  ["Five subscriptions, $76.50 a month", "Morning Paper"],
])("the story %j has no faults", async (card, text, tap?: string) => {
  const page = await host.newPage({ ...phone, ...withoutMotion });
  await page.goto("/");
  await page.getByText(card, { exact: true }).tap();
  const part = page.locator(".pstory-frame").getByText(text).first();
  await part.waitFor();
  // Some stories are checked after one more choice, so the state that follows it is covered as
  // well.
  if (tap) await part.tap();
  expect(await findFaults(page)).toEqual([]);
});

test("screen readers read the full names of months, and weeks with their first and last day", async () => {
  const page = await host.newPage({ ...phone, ...withoutMotion });
  await page.goto("/");
  // The pattern ends with the names in full, so "Apr, May" would not do.
  await page.getByRole("button", { name: /^More came in than went out.* April, May$/ }).waitFor();
  expect(await page.locator("[id$=_electricity] [role=text][aria-label=March]").count()).toBe(1);

  await page.getByText("One bill left in May").tap();
  await page.getByRole("button", { name: "May 3rd 2026 to May 9th 2026" }).waitFor();
});

test("the budgets and their dialog have no faults", async () => {
  const page = await host.newPage({ ...phone, ...withoutMotion });
  await page.goto("/");
  await findCard(page, "budgets").getByRole("button", { name: "Manage budgets" }).tap();
  await page.getByRole("heading", { name: "Recommended Budget" }).waitFor();
  expect(await findFaults(page)).toEqual([]);
  expect(await page.getByRole("button", { name: "Add, Entertainment" }).count()).toBe(1);

  await page.getByRole("button", { name: "Your Budgets Info" }).tap();
  await page.getByRole("heading", { name: "Disclaimers" }).waitFor();
  expect(await findFaults(page)).toEqual([]);
});

test("the editor of transactions has no faults", async () => {
  const page = await host.newPage({ ...phone, ...withoutMotion });
  await page.goto(webPage("second"));
  await page.getByRole("tab", { selected: true }).waitFor();
  // Set in the running page, before the tap that opens the card.
  await page.evaluate("quorvane.config.enableTransactionModal = true");
  await findCard(page, "two-purchases").getByText("Take a look").tap();
  await page.locator(".quorv-tx-enrichment-btn").first().tap();
  await page.getByRole("dialog").waitFor();
  expect(await findFaults(page)).toEqual([]);

  await page.getByRole("button", { name: /^Drop down/ }).tap();
  await page.getByRole("button", { name: /^Dining/ }).waitFor();
  // Checked a second time, because the open list brings elements that the first check could not
  // see.
  expect(await findFaults(page)).toEqual([]);
});
