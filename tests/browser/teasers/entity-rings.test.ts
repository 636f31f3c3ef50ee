/*
 * Checks the rings that a card with the layout `entitySelector` draws for budgets: how far they
 * are filled, which of them show an alert, and what their buttons are called. `budgets` builds the
 * card from a list of shares, and `rings` turns the drawn circles back into short texts such as
 * `75!`.
 */
import { expect, test } from "vitest";
import { findAll, read, showCard } from "./show-card";

const budgets = (shares: unknown[], more: object = {}) => ({
  teaserTemplate: "entitySelector",
  teaserBlocks: [
    {
      blockId: "entity-selector1",
      type: "entity-selector",
      options: shares.map((spendingPercentage, i) => ({
        budgetCategoryName: "Food",
        text: `B${i}`,
        text2: "$5 left",
        spendingPercentage,
        ...more,
      })),
    },
    { blockId: "buttons", type: "buttons", options: [{ text: "All", active: false }] },
    { blockId: "config-buttons", type: "buttons", options: [{ active: true, action: "settings" }] },
  ],
});

/** How much of each ring is filled, in per cent, and an exclamation mark for an alert. */
const rings = () =>
  findAll(".quorv-partial-circle").map((circle) => {
    // The offset of the dash is the part left empty: a quarter of the length gives 1 - 0.25, so
    // 75.
    const { strokeDasharray: length } = getComputedStyle(circle);
    const left = Number(circle.getAttribute("stroke-dashoffset")) / Number.parseFloat(length);
    return `${Math.round((1 - left) * 100)}${circle.closest(".quorv-above-threshold") ? "!" : ""}`;
  });

test.each([
  [
    [0.25, 0.5, 0.75],
    ["25", "50", "75!"],
  ],
  [
    [1.4, -0.2, undefined, 1, 1],
    ["100!", "0", "0"],
  ],
])("the first three of budgets with the shares %j have rings", (shares, expected) => {
  // Shares are kept within 0 and 100%: 1.4 is drawn as 100, while -0.2 and a missing share are
  // drawn as 0.
  const card = showCard(budgets(shares));
  expect(rings()).toEqual(expected);
  // The label counts the budgets without a ring too, so it says 5 for the second row.
  expect(findAll("[role=button][aria-label^=Food]").map(({ ariaLabel }) => ariaLabel)[1]).toBe(
    `Food, B1, $5 left, Button 2 out of ${shares.length}`,
  );
  expect(card.querySelector(".pstory-block-buttons")?.checkVisibility()).toBe(false);
});

test("the settings button of the card has a label", () => {
  const card = showCard(budgets([0.1]));
  const settings = card.querySelector(".quorv-teaser-config-buttons");
  expect(settings?.ariaLabel).toBe("Open budget settings, ");
  expect(read(card)).toBe("B0 $5 left");
});
