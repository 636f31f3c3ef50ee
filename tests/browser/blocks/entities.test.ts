/*
 * Checks the entity selector, as icons and as cards, and the entity list in a real page. Most
 * tests open a story of two dialogs: the first holds the selector, which writes the chosen entity
 * to a variable, and the second shows a text built from that variable. Comparing both after a
 * click or key press shows that the choice reached the rest of the story. Project settings are
 * shared by all tests here, so they are set before the story opens and put back after each test.
 */
import { afterEach, expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { settings } from "#core";
import type { BlockDefinition } from "#processing";
import { blockClasses, type StoryConfig } from "#story";
import { openStory } from "../open-story";
import { find, findAll, read } from "../read-page";
import { recordCalls } from "./record-calls";
import { skinWith } from "./skin-with";

/**
 * The texts are keys that are looked up in the texts of the story, while the icon is an
 * expression, hence the quotes inside the string. Without a percentage the entity counts as
 * nothing spent.
 */
const entity = (id: string, spendingPercentage?: number) => ({
  id,
  text: id,
  text2: "about",
  text3: "amount",
  icon: `'${id}'`,
  spendingPercentage,
});

const texts = {
  food: "Food",
  rent: "Rent",
  fun: "Fun",
  about: "of <b>$10</b>",
  amount: "$5",
  link: "1",
  chosen: "Story of {{entity.id}}",
};

const selector: BlockDefinition = {
  type: "entity-selector",
  id: "entities",
  var: "entity",
  options: [entity("food", 0.25), entity("rent", 0.51), entity("fun")],
};

/**
 * The second dialog has no condition, so it is on the page from the start and must be drawn again
 * whenever the variable changes.
 */
const open = (blocks: BlockDefinition[], config: Partial<StoryConfig> = {}) =>
  openStory(
    [
      { id: "entities", blocks, next: [{ target: "chosen" }] },
      { id: "chosen", blocks: [{ type: "txt", txt: "chosen" }] },
    ],
    texts,
    config,
  );

const story = () => read(find(".pstory-dialog-frame:last-child"));

// Settings outlive a story, so a test that left its own behind would change the ones after it.
afterEach(() => settings.setConfig({ entitySelector: undefined, separateFigures: true }));

test("icons select entities, with a ring for what was spent on each", async () => {
  const { reports } = recordCalls();
  open([selector]);
  // Read straight after each action, without waiting, so details and story must both be up to date
  // by the time the event handler returns.
  const inView = () => [read(find(".pstory-entity-details")), story()];
  expect(inView()).toEqual(["Food of $10", "Story of food"]);
  // A ring is a dashed circle whose dash is as long as the circle and is shifted by the part not
  // spent. An offset of three quarters of the length gives (1 - 0.75) * 100 = 25.
  const rings = findAll(".quorv-partial-circle").map((ring) => {
    const [length, left] = ["stroke-dasharray", "stroke-dashoffset"].map((name) =>
      Number(ring.getAttribute(name)),
    );
    return Math.round((1 - (left ?? 0) / (length ?? 1)) * 100);
  });
  expect(rings).toEqual([25, 51, 0]);
  // Only the second icon, with 51 percent, is over the default threshold; 25 percent is not.
  expect(findAll(".quorv-above-threshold")).toEqual([findAll(".pstory-entity-icon")[1]]);

  const middleOf = (selector: string) => {
    const { left, right } = find(selector).getBoundingClientRect();
    // The sum of both edges is twice the middle. Comparing the doubled values spares a division
    // and still shows a shift of half a pixel.
    return Math.round(left + right);
  };
  expect(middleOf("li.quorv-selected")).toBe(middleOf(".pstory-dialog-frame"));

  findAll("li.quorv-item")[2]?.click();
  expect(inView()).toEqual(["Fun of $10", "Story of fun"]);
  // Focus and Enter instead of a click prove that the arrow works from the keyboard. From the
  // third entity it leads back to the second.
  find("#left").focus();
  await userEvent.keyboard("{Enter}");
  expect(inView()).toEqual(["Rent of $10", "Story of rent"]);
  expect(find(".quorv-selected .quorv-accessibility-item").ariaLabel).toBe(
    "Rent of $10, 2 out of 3, selected.",
  );
  expect(reports).toEqual([]);
});

test("cards show the spending as a bar, and start with the story's default entity", () => {
  // The default is an expression too, so the id stands in quotes of its own.
  open([{ ...selector, subType: "cards", default: "'rent'" }]);
  expect([read(find("li.quorv-selected")), story()]).toEqual(["of $10 Rent $5", "Story of rent"]);
  const bars = findAll(".spending-percentage-filler");
  const shares = bars.map((bar) => getComputedStyle(bar).getPropertyValue("--quorv-share"));
  expect(shares).toEqual(["0.25", "0.51", "0"]);
  // An element that is not displayed has no offsetParent. The entity without a percentage
  // therefore keeps its bar in the page, with a share of 0, but does not show it.
  expect(bars.map(({ offsetParent }) => offsetParent !== null)).toEqual([true, true, false]);
  expect(find(".quorv-selected .quorv-accessibility-item").ariaLabel).toBe(
    "Rent $5 of $10, , 2 out of 3, selected.",
  );
});

test("a project that turns the bars off shows none, not empty ones", () => {
  settings.setConfig({ entitySelector: { cards: { configOptions: { showIconProgressBar: false } } } });
  open([{ ...selector, subType: "cards" }]);
  expect(findAll(".entity-spending-percentage:not([hidden])")).toHaveLength(0);
});

test("in Hebrew the next entity is on the left", () => {
  // Texts are listed here by dialog and language. The words stay English, so the results can be
  // compared with the other tests while the direction is that of Hebrew.
  open([selector], { lang: "he", texts: { entities: { en: texts }, chosen: { en: texts } } });
  const [first, second] = findAll("li.quorv-item").map((item) => item.getBoundingClientRect().left);
  expect(second).toBeLessThan(first ?? 0);
  // The arrow keeps its meaning although the order on screen is mirrored: from the first entity it
  // goes to the second.
  find("#right").click();
  expect(story()).toBe("Story of rent");
});

test("a project configures icons and cards separately, and a later version draws bars", () => {
  settings.setConfig({
    entitySelector: {
      icons: { configOptions: { alertThreshold: 0.2 }, carouselOptions: { showIndicator: false } },
    },
  });
  const uxCtrl = skinWith("entity-selector", { blockClass: blockClasses.EntitySelectorBlockES3Icons });
  open([selector, { ...selector, id: "cards", subType: "cards" }], { uxCtrl });
  // Both blocks could have dots below them. Only the icons turn theirs off, so the one list left
  // belongs to the cards.
  expect(findAll(".quorv-dots-list")).toHaveLength(1);
  const bars = findAll(".quorv-partial-rectangle").map(({ style }) => style.width);
  // The first three bars are those of the icons, which come first on the page.
  expect(bars.slice(0, 3)).toEqual(["25%", "51%", "0%"]);
});

/**
 * The two entities differ on purpose: the first has all its labels but no button, the second lacks
 * a label and has a button with an action.
 */
const list: BlockDefinition = {
  type: "entity-list",
  id: "list",
  options: [
    { id: "films", entityTitle: "food", entityLabel1: "about", entityLabel2: "amount", icon: "'films'" },
    {
      id: "paper",
      entityTitle: "rent",
      entityLabel2: "amount",
      buttonLabel: "fun",
      buttonLink: "link",
      action: "go",
    },
  ],
};

test.each([
  ["among its words", false, undefined, null],
  [
    "apart from them",
    true,
    "table start, Food, of, $10, $5, ",
    "Fun, a button, press here, double tap to select",
  ],
])(
  "the button of an entity opens a page of the app, also %s",
  async (_place, separateFigures, label, buttonLabel) => {
    settings.setConfig({ separateFigures });
    const { host } = recordCalls();
    const actions = [{ actionId: "go", actionType: "navigateToPage", payload: { navigateTarget: "cancel" } }];
    const dialogs = [{ id: "start", blocks: [list] }];
    openStory(dialogs, texts, { flowDef: { storyId: "bill", dialogs, actions } });
    expect(findAll("[data-entity-index]").map(read)).toEqual(["Food of $10 $5", "Rent $5 Fun"]);
    // A missing label reads as null, which is turned into undefined to match the table of cases.
    expect(find(".quorv-entity-textbox-top-container")?.ariaLabel ?? undefined).toBe(label);
    const button = find("[role=button]");
    // Screen readers read an element with this role as one text, and miss a button inside it.
    expect(button.closest("[role=text]")).toBeNull();
    expect([button.ariaLabel, button.getAttribute("aria-description")]).toEqual([buttonLabel, "Rent"]);
    button.focus();
    // Stopping the clock makes the key press and the click after it happen at the same moment, so
    // the second always counts as part of a double tap. With the real clock the result would
    // depend on the speed of the machine.
    vi.spyOn(performance, "now").mockReturnValue(1000);
    await userEvent.keyboard("{Enter}");
    // A double tap opens it once.
    button.click();
    expect(host).toMatchObject([["widgetEvent", { data: { navigateTarget: "cancel" } }]]);
  },
);
